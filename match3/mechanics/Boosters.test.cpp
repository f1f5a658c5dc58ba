#include "match3/mechanics/Boosters.h"
#include "match3/mechanics/BoosterPrompter.h"
#include "match3/mechanics/TestBoard.h"

namespace Bramblewick::Match3 {
namespace {

using namespace FieldModifications;

TEST(Boosters, TheShovelTakesAllOfACellAtOnce) {
    TestBoard board({.chips = {"RBG", "GRB", "BGR"}, .cells = {". Boards3 .", ". . .", ". . ."}});
    ASSERT_TRUE(BoosterRules::CanDeleteChip(board.Rules().field, {0, 1}));
    board.Rules().Modify(ApplyBoosterDeleteChip{{0, 1}});
    board.Settle();
    EXPECT_FALSE(board.CellAt({0, 1}).HasBlocker());
    board.Rules().Modify(ApplyBoosterDeleteChip{{2, 2}});
    board.Settle();
    EXPECT_FALSE(board.ChipAt({2, 2}).Exists());
    EXPECT_EQ(board.Count('R'), 2);
}

TEST(Boosters, AreRefusedWhereTheyCanDoNothing) {
    TestBoard board({.chips = {"RD.", "GRB", "BGR"}, .cells = {". . .", "Barrel1/3 . Boards1", ". . #"}});
    auto& field = board.Rules().field;
    for (Point p : {Point{0, 1}, Point{0, 2}, Point{1, 0}, Point{2, 2}, Point{-1, 0}, Point{5, 5}})
        EXPECT_FALSE(BoosterRules::CanDeleteChip(field, p)) << p.ToString();
    EXPECT_TRUE(BoosterRules::CanSwapChips(field, {0, 0}, {2, 1}));  // not side by side
    EXPECT_FALSE(BoosterRules::CanSwapChips(field, {0, 0}, {0, 0}));
    EXPECT_FALSE(BoosterRules::CanSwapChips(field, {0, 0}, {1, 2}));  // under boards
    EXPECT_FALSE(BoosterRules::CanSwapChips(field, {0, 0}, {0, 2}));  // nothing there
}

TEST(Boosters, BombsAppearOnPlainChipsOnly) {
    TestBoard board({.chips = {"RHG", "GDB", "BCR"}});
    auto& level = board.Rules();
    auto points = BoosterRules::FindPoints(level.field, 2, level.random);
    EXPECT_EQ(points.size(), 6u);
    for (Point p : points)
        level.Modify(
            CreatePassiveBooster{p, *BoosterRules::BombOf(BoosterType::PassiveAOEBombs), BoosterType::PassiveAOEBombs});
    board.Settle();
    EXPECT_EQ(board.Count('A'), 6);
    EXPECT_EQ(board.Count('D') + board.Count('H') + board.Count('C'), 3);
}

TEST(Boosters, TheOneThatWinsIsPointedOutWithTheLastMove) {
    struct Case {
        const char* what;
        std::vector<std::string> chips;
        GoalItem goal;
        int moves;
        std::optional<BoosterType> expected;
    };
    GoalItem threeRed{GoalType::Chip, 3, ChipType::Red, {}, {}}, fiveRed{GoalType::Chip, 5, ChipType::Red, {}, {}};
    const Case cases[] = {{"three are left", {"RBG", "GRB", "BGR"}, threeRed, 1, BoosterType::DeleteChip},
        {"there is time", {"RBG", "GRB", "BGR"}, threeRed, 2, {}},
        {"too few on the board", {"RBG", "GGB", "BGR"}, threeRed, 1, {}},
        {"many are left", {"RRB", "BRR", "RBG"}, fiveRed, 1, BoosterType::ColorBomb}};
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        TestBoard board({.chips = c.chips, .goals = {c.goal}, .moves = c.moves});
        auto found =
            SearchBoosterPrompt(board.Rules(), board.Rules().settings.boosterPromptRules, [](auto) { return true; });
        EXPECT_EQ(found, c.expected);
        EXPECT_FALSE(SearchBoosterPrompt(
            board.Rules(), board.Rules().settings.boosterPromptRules, [](auto) { return false; }));  // none is owned
    }
}

}
}
