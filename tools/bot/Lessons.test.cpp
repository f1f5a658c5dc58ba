#include "match3/mechanics/Match3GameController.h"
#include "tools/bot/LevelPlayer.h"
#include <gtest/gtest.h>

// The tutorials point at fixed cells of their levels. Here each lesson is followed as a player would, so that a level
// that is edited keeps what its lesson needs.
namespace Bramblewick::LevelBot {
namespace {

using B = ChipBonusType;

struct Step {
    Point from, to;            // the swap; the same cell twice: a tap
    std::vector<Point> alike;  // of one colour before it: the chips that will match
    B bonus = B::None;         // or what lies at `from` and goes off
};
struct Lesson {
    int level;
    const char* name;
    std::vector<Step> steps;
};

const std::vector<Lesson> lessons{
    {1, "three in a row", {{{3, 4}, {3, 5}, {{2, 4}, {3, 5}, {4, 4}}}}},
    {2, "four in a row",
        {{{2, 1}, {2, 2}, {{2, 1}, {0, 2}, {1, 2}, {3, 2}}}, {{3, 2}, {4, 2}, {}, B::Horizontal},
            {{6, 5}, {7, 5}, {{6, 5}, {7, 3}, {7, 4}, {7, 6}}}, {{7, 5}, {7, 5}, {}, B::Vertical}}},
    {3, "squares",
        {{{2, 2}, {3, 2}, {{2, 2}, {3, 1}, {4, 1}, {4, 2}}}, {{4, 2}, {5, 2}, {}, B::Seeker},
            {{1, 5}, {1, 6}, {{1, 5}, {2, 6}, {2, 7}, {1, 7}}}, {{2, 6}, {2, 6}, {}, B::Seeker}}},
    {5, "corners",
        {{{4, 1}, {4, 2}, {{4, 1}, {2, 2}, {3, 2}, {4, 3}, {4, 4}}}, {{4, 2}, {5, 2}, {}, B::AOEStage1},
            {{1, 7}, {2, 7}, {{1, 7}, {2, 6}, {2, 8}, {3, 7}, {4, 7}}}, {{4, 7}, {4, 7}, {}, B::AOEStage1}}},
    {6, "piggy bank", {{{3, 0}, {3, 1}, {{2, 0}, {3, 1}, {4, 0}}}}},
    {7, "hidden things", {{{7, 6}, {8, 6}, {{8, 5}, {7, 6}, {8, 7}}}}},
    {8, "five in a row",
        {{{0, 2}, {1, 2}, {{1, 0}, {1, 1}, {0, 2}, {1, 3}, {1, 4}}}, {{1, 2}, {2, 2}, {}, B::ColorBomb}}},
    {11, "toys", {{{5, 3}, {5, 4}, {{4, 4}, {5, 3}, {6, 4}, {7, 4}}}}},
    {12, "chains", {{{3, 4}, {3, 5}, {{2, 4}, {3, 5}, {4, 4}}}}},
    {13, "two bonuses", {{{2, 4}, {3, 4}, {}, B::Horizontal}}},
    {16, "ice", {{{5, 4}, {5, 5}, {{4, 4}, {5, 5}, {6, 4}}}}},
    {17, "two colour bombs", {{{4, 3}, {4, 4}, {}, B::ColorBomb}}},
    {22, "strong stones", {{{4, 4}, {4, 4}, {}, B::AOEStage1}}},
    {27, "fences", {{{3, 4}, {4, 4}, {}, B::Horizontal}}},
    {31, "surprise boxes", {{{2, 4}, {3, 4}, {{3, 3}, {2, 4}, {3, 5}}}}},
    {33, "painted boxes", {{{1, 4}, {2, 4}, {{1, 4}, {2, 3}, {2, 5}}}}},
    {37, "ivy", {{{2, 3}, {3, 3}, {{2, 3}, {3, 4}, {3, 5}}}}},
    {41, "wind", {{{4, 3}, {4, 4}, {{4, 3}, {3, 4}, {5, 4}}}}},
    {45, "alarm clocks", {{{4, 2}, {4, 3}, {{4, 2}, {4, 4}, {4, 5}}}}},
    {47, "bottles", {{{3, 4}, {3, 5}, {{3, 4}, {1, 5}, {2, 5}, {4, 5}, {5, 5}}}}},
};

// What other lessons point at.
struct Thing {
    int level;
    Point at;
    bool (*is)(const Field&, Point);
    const char* what;
};
template <BlockerType type> bool Has(const Field& f, Point p) { return f.Cells[p].Blocker.IsTypeOf(type); }
const std::vector<Thing> things{
    {7, {6, 4}, [](const Field& f, Point p) { return f.HasHiddenObjectAt(p); }, "a hidden object"},
    {9, {4, 3}, Has<BlockerType::Boards>, "boards"},
    {9, {4, 5}, Has<BlockerType::Boards>, "boards"},
    {11, {3, 4}, [](const Field& f, Point p) { return f.Chips[p].IsDropItem(); }, "a toy"},
    {11, {6, 4}, [](const Field& f, Point p) { return f.HasDropSpot(p, Direction::None); }, "water"},
    {12, {2, 4}, Has<BlockerType::Chain>, "a chain"},
    {16, {4, 4}, [](const Field& f, Point p) { return f.Chips[p].HasBarrier(); }, "ice"},
    {19, {2, 7}, [](const Field& f, Point p) { return f.Cells[p].HasContainer(); }, "a barrel"},
    {21, {8, 4}, [](const Field& f, Point p) { return f.Chips[p].IsMovesChip(); }, "a chip with moves"},
    {22, {5, 4},
        [](const Field& f, Point p) { return Has<BlockerType::Stone>(f, p) && f.Cells[p].Blocker.Value() > 1; },
        "a strong stone"},
    {24, {7, 4}, Has<BlockerType::Bush>, "a bush"},
    {31, {4, 4}, Has<BlockerType::SurpriseBox>, "a surprise box"},
    {33, {3, 4}, Has<BlockerType::ColorBox>, "a painted box"},
    {37, {3, 4}, Has<BlockerType::TransparentBush>, "ivy"},
    {39, {3, 0}, [](const Field& f, Point p) { return f.HasRoad(p); }, "a brook"},
    {39, {6, 8}, [](const Field& f, Point p) { return f.HasRoad(p); }, "a brook"},
    {45, {4, 4}, [](const Field& f, Point p) { return f.Chips[p].IsMoveTrigger(); }, "an alarm clock"},
    {48, {3, 1}, [](const Field& f, Point p) { return f.Cells[p].HasContainer(); }, "a well"},
};

// What stood in the way; empty: the lesson works.
std::string Follow(const StageHolder& level, const Lesson& lesson, const Match3Assets& assets, std::uint64_t seed) {
    Engine::Random random(seed);
    Match3GameController game(level, assets, random,
        {.levelIndex = lesson.level, .firstLevel = lesson.level == 1, .startPresentation = false, .services = {}});
    auto& chips = game.level.field.Chips;
    for (std::size_t i = 0; i < lesson.steps.size(); ++i) {
        auto& step = lesson.steps[i];
        auto where = "step " + std::to_string(i + 1) + ": ";
        if (!game.RunUntilIdle() || !game.CanMove())
            return where + "the player can't move";
        for (Point p : step.alike)
            if (!chips[p].IsMatchAllowed() || chips[p].Type() != chips[step.alike[0]].Type())
                return where + "the chips at " + p.ToString() + " and " + step.alike[0].ToString() + " differ";
        if (chips[step.from].BonusType() != step.bonus)
            return where + "there is no " + Engine::ToText(step.bonus) + " at " + step.from.ToString();
        int before = game.level.state.UsedMoves();
        if (step.from == step.to)
            game.DoubleTapActivateBonus(step.to);
        else
            game.TrySwap(step.from, step.to);
        if (game.level.state.UsedMoves() != before + 1)
            return where + "the move is refused";
    }
    return game.RunUntilIdle() ? "" : "the board never comes to rest";
}

TEST(Lessons, CanBeFollowedInTheirLevels) {
    const Match3Assets assets = *Match3Assets::Read("assets/resources");
    for (auto& lesson : lessons) {
        auto level = ReadLevels("assets/resources/levels", lesson.level, lesson.level).at(0).level;
        for (std::uint64_t seed = 1; seed <= 5; ++seed)
            if (auto fault = Follow(level, lesson, assets, seed); !fault.empty())
                ADD_FAILURE() << "level " << lesson.level << ", " << lesson.name << ", seed " << seed << ": " << fault;
    }
}

TEST(Lessons, FindWhatTheyPointAt) {
    const Match3Assets assets = *Match3Assets::Read("assets/resources");
    for (auto& thing : things) {
        Engine::Random random(1);
        Match3GameController game(
            ReadLevels("assets/resources/levels", thing.level, thing.level).at(0).level, assets, random, {});
        EXPECT_TRUE(thing.is(game.level.field, thing.at))
            << "level " << thing.level << " needs " << thing.what << " at " << thing.at.ToString();
    }
}

}
}
