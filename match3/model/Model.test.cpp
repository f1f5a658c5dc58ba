#include "match3/model/Field.h"
#include "match3/model/Match.h"
#include <gtest/gtest.h>

namespace Bramblewick::Match3 {

TEST(Point, StepsAndTurns) {
    EXPECT_EQ((Point{2, 3}.NextPoint(Direction::Down)), (Point{3, 3}));
    EXPECT_EQ((Point{2, 3}.NextPoint(Direction::Right)), (Point{2, 4}));
    EXPECT_EQ((Point{2, 3}.LastPoint(Direction::Left)), (Point{2, 4}));
    EXPECT_EQ((Point{2, 3}.DiagonalPoint(Direction::Left, 1)), (Point{1, 2}));
    EXPECT_EQ((Point{2, 3}.DiagonalPoint(Direction::Up, 1)), (Point{1, 2}));
    EXPECT_EQ((Point{2, 3}.DiagonalPoint(Direction::Down, -1)), (Point{3, 2}));
    EXPECT_EQ((Point{1, 0}.Rotate(90)), (Point{0, 1}));
    EXPECT_EQ((Point{2, 3}.Rotate(180)), (Point{-2, -3}));
    EXPECT_EQ(Point::GetNextPointsByDirection({3, 2}, {9, 9}, Direction::Down).size(), 6u);
    EXPECT_EQ(Point::GetNextPointsByDirection({3, 2}, {9, 9}, Direction::Up).back(), (Point{0, 2}));
}

TEST(Chip, ObeysTheRulesOfItsKindAndState) {
    ChipPool pool;
    auto make = [&](ChipType type, ChipBonusType bonus = {}, Barrier barrier = {}) {
        return pool.Make({type, bonus}, barrier);
    };
    EXPECT_EQ(make(ChipType::Red)->ToString(), "T:Red/S:Stop/B:None/BS:Inactive");
    EXPECT_FALSE(make(ChipType::DropItem)->IsRemovableByExplosion());
    auto bomb = make(ChipType::ColorBomb, ChipBonusType::ColorBomb);
    EXPECT_FALSE(bomb->IsRemovableByExplosion());
    bomb->AllowRemoveByExplosion();
    EXPECT_TRUE(bomb->IsRemovableByExplosion());
    auto iced = make(ChipType::Red, {}, {BarrierType::Ice, 1});
    iced->BlockRemoveByExplosion();
    EXPECT_TRUE(iced->IsRemovableByExplosion()) << "under ice nothing else counts";
    auto bottle = make(ChipType::Red, ChipBonusType::Bottle);
    bottle->ColorBottle = ColorBottleData{1, 2};
    EXPECT_FALSE(bottle->IsRemovableByExplosion() || bottle->CanActivateBonus());
    bottle->AddMark(ChipMark::DestroyedByDeleteBooster);
    EXPECT_TRUE(bottle->IsRemovableByExplosion() && bottle->CanActivateBonus());
    EXPECT_FALSE(make(ChipType::Red, ChipBonusType::Horizontal)->IsMatchAllowed());
    auto red = make(ChipType::Red);
    for (auto state : {ChipState::Stop, ChipState::MoveEnd, ChipState::FallEnd, ChipState::Fall, ChipState::Dismiss}) {
        red->State = state;
        EXPECT_EQ(red->IsMatchAllowed(), state == ChipState::Stop || state == ChipState::MoveEnd)
            << Engine::ToText(state);
    }
    EXPECT_TRUE((CombinationType{ChipBonusType::Horizontal, ChipBonusType::ColorBomb} ==
        CombinationType{ChipBonusType::ColorBomb, ChipBonusType::Horizontal}));

    ChipStack stack{true, false, {{ChipType::Red, {}}, {ChipType::Blue, {}}}};
    stack.GetNextChip();
    EXPECT_TRUE(stack.Enabled);
    EXPECT_EQ(stack.GetNextChip().type, ChipType::Blue);
    EXPECT_FALSE(stack.Enabled);
}

TEST(Cell, CountsItsLocks) {
    Cell cell;
    EXPECT_THROW(cell.UnlockSwap(), std::runtime_error);
    cell.LockGravity();
    cell.LockGravity();
    cell.UnlockGravity();
    EXPECT_TRUE(cell.GravityLocked());
    cell.UnlockGravity();
    cell.SetTimedGravityLock(0);  // no time is no lock
    EXPECT_FALSE(cell.GravityLocked());
    cell.SetTimedGravityLock(2);
    cell.SetTimedGravityLock(3);
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(cell.GravityLocked());
        cell.DecreaseLockTimer(1);
    }
    EXPECT_FALSE(cell.GravityLocked());
    cell.EndAnimation();  // one too many does no harm
    cell.StartAnimation();
    EXPECT_FALSE(cell.IsFallAllowed());

    Cell chain;
    chain.Blocker = {BlockerType::Chain, 1, true};
    EXPECT_TRUE(chain.IsMatchAllowed());
    EXPECT_FALSE(chain.IsFallAllowed());
    chain.Blocker.SetValue(0);
    EXPECT_FALSE(chain.HasBlocker() || chain.Blocker.HasChip());
}

// Red and blue letters as a board, "." for nothing.
static std::vector<MatchLine> MatchesIn(const std::vector<std::string>& rows) {
    StageSettings stage;
    stage.field.chipTypes = {ChipType::Red, ChipType::Blue};
    stage.field.Size = {int(rows.size()), int(rows[0].size())};
    stage.field.Cells.Resize(stage.field.Size);
    stage.field.Chips.Resize(stage.field.Size);
    stage.field.Barriers.Resize(stage.field.Size);
    stage.field.Groups.Resize(stage.field.Size);
    stage.field.ColorBoxes.Resize(stage.field.Size);
    stage.field.Chips.ForEach([&](Point p, BaseChip& chip) {
        char c = rows[std::size_t(p.x)][std::size_t(p.y)];
        chip.type = c == 'R' || c == 'i' ? ChipType::Red : c == 'B' ? ChipType::Blue : ChipType::None;
        if (c == 'i')
            stage.field.Barriers[p] = {BarrierType::Ice, 1};
    });
    Engine::Random random;
    Field field(stage, random);
    std::vector<MatchLine> matches;
    FindAllMatches(field, matches);
    return matches;
}

TEST(Match, FindsLinesAndSquares) {
    struct {
        std::vector<std::string> rows;
        int lines, squares;
    } cases[] = {
        {{"RRRR", "....", "...."}, 1, 0},
        {{"RRR.RRR"}, 2, 0},
        {{"RRR", "R..", "R.."}, 2, 0},
        {{"RRR", "RRR", "BB."}, 2, 1},
        {{"RRR", "RRR", "RRR"}, 6, 1},
        {{"iii"}, 0, 0},
        {{"iRi"}, 1, 0},
        {{"RR", "RR"}, 0, 1},
        {{"ii", "ii"}, 0, 0},
        {{"RR.", "RBB", ".BB"}, 0, 1},
        {{"RBR", "BRB", "RBR"}, 0, 0},
    };
    for (auto& c : cases) {
        auto matches = MatchesIn(c.rows);
        int squares = int(std::count_if(matches.begin(), matches.end(), [](auto& m) { return m.IsSquare; }));
        EXPECT_EQ(int(matches.size()) - squares, c.lines) << c.rows[0];
        EXPECT_EQ(squares, c.squares) << c.rows[0];
    }
}

}
