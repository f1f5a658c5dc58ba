#include "match3/mechanics/AnimalAbilities.h"
#include "match3/mechanics/Boosters.h"
#include "match3/mechanics/MatchModifications.h"
#include "match3/mechanics/MoveModifications.h"
#include "match3/mechanics/TestBoard.h"
#include "match3/model/GoalSupply.h"

// Every bonus beside everything that a level can hold: nothing that a goal needs goes uncounted, and the board comes to
// rest.
namespace Bramblewick::Match3 {
namespace {

constexpr Point bonusAt{3, 2}, pieceAt{3, 3}, farPieceAt{0, 6};

struct Place {
    const char* name;
    void (*make)(StageSettings&);  // around the piece
};
template <BlockerType type, int layers = 1> void Around(StageSettings& stage) {
    stage.field.Cells[pieceAt].Blocker = {type, layers, true};
}
const Place places[] = {
    {"free", [](StageSettings&) {}},
    {"on grass", [](StageSettings& s) { s.field.Cells[pieceAt].CrashTile = {CrashTileType::Tile, 2}; }},
    {"in ice", [](StageSettings& s) { s.field.Barriers[pieceAt] = {BarrierType::Ice, 1}; }},
    {"in a chain", Around<BlockerType::Chain>},
    {"in two chains", Around<BlockerType::Chain, 2>},
    {"in ivy", Around<BlockerType::TransparentBush>},
    {"in jelly", Around<BlockerType::Jelly>},
    {"on a brook",
        [](StageSettings& s) { s.field.roads = {{{{{3, 1}, {}}, {{3, 2}, {}}, {{3, 3}, {}}, {{3, 4}, {}}}}}; }},
    {"in the wind", [](StageSettings& s) { s.premade.affectedByWind = true; }},
    {"behind a fence", [](StageSettings& s) { s.premade.obstacles = {{bonusAt, pieceAt, 1, false}}; }},
    {"beside a bush that grows",
        [](StageSettings& s) {
            s.field.Chips[{0, 5}] = {};
            s.field.Cells[{0, 5}].Blocker = {BlockerType::Bush, 1, false};
            s.field.Cells[{0, 4}].IsHole = s.field.Cells[{1, 5}].IsHole = true;  // only over the other piece
        }},
    {"where a box throws its present",
        [](StageSettings& s) {
            s.field.Chips[{3, 5}] = {};
            s.field.Cells[{3, 5}].Blocker = {BlockerType::SurpriseBox, 1, false};
            s.premade.surpriseBox.actions = {{SurpriseBoxActionType::DropItem, ChipType::None, ChipBonusType::None}};
            s.premade.surpriseBox.dropItemPoints = {farPieceAt};
        }},
};

struct Deed {
    const char* name;
    void (*run)(TestBoard&);
};
const Deed deeds[] = {
    {"is swapped with", [](TestBoard& b) { b.Game().TrySwap(bonusAt, pieceAt); }},
    {"is swapped by", [](TestBoard& b) { b.Game().TrySwap(pieceAt, bonusAt); }},
    {"goes off beside", [](TestBoard& b) { b.Rules().Modify(FieldModifications::Activate{bonusAt}); }},
    {"changes by gloves with",
        [](TestBoard& b) {
            if (BoosterRules::CanSwapChips(b.Rules().field, bonusAt, pieceAt))
                b.Rules().Modify(FieldModifications::SwapBase{bonusAt, pieceAt});
        }},
    {"lies beside the shovel on",
        [](TestBoard& b) {
            if (BoosterRules::CanDeleteChip(b.Rules().field, pieceAt))
                b.Rules().Modify(FieldModifications::ApplyBoosterDeleteChip{pieceAt});
        }},
    {"is splashed by the pig with",
        [](TestBoard& b) { b.Rules().Modify(FieldModifications::PigExplosion{pieceAt, {bonusAt, pieceAt}, 5}); }},
};

// All but crops: those come again.
std::vector<GoalItem> AllGoals() {
    std::vector<GoalItem> goals{
        {GoalType::FieldResource, 99, {}, {}, Resource::Fish}, {GoalType::DropItem, 99, {}, {}, Resource::Fish}};
    for (auto& kind : blockerKinds)
        if (kind.type != BlockerType::None)
            goals.push_back({GoalType::Blocker, 99, {}, kind.type, {}});
    return goals;
}

// What there is for each goal, on the board or collected; then the moves, those on the board, too.
std::vector<int> Wealth(const Level& level) {
    std::vector<int> all;
    for (auto& goal : level.state.AllGoals)
        all.push_back(goal.Done() + CountOnBoard(level.field, goal.Item()));
    int moves = level.state.Moves();
    level.field.ForEach([&](Point, const Chip& chip, const Cell&) { moves += GetAdditionalMoves(chip.Type()); });
    all.push_back(moves);
    return all;
}

TEST(Pairs, LoseNothingAndComeToRest) {
    for (char bonus : std::string("HVASCX"))
        for (char piece : std::string("RHVASCXTLDMm5NF"))
            for (auto& place : places)
                for (auto& deed : deeds) {
                    SCOPED_TRACE(std::string() + bonus + " " + deed.name + " " + piece + " " + place.name);
                    TestBoard::Setup setup{
                        {"RBGRBGR", "BGRBGRB", "GRBGRBG", "RBGRBGR", "BGRBGRB", "GRBGRBG", "RBGRBGR"}};
                    for (auto [p, chip] : {std::pair{bonusAt, bonus}, {pieceAt, piece}, {farPieceAt, piece}})
                        setup.chips[std::size_t(p.x)][std::size_t(p.y)] = chip;
                    setup.goals = AllGoals();
                    setup.change = [&](StageSettings& stage) {
                        stage.premade.colorBottleTarget = 3;
                        stage.premade.triggerSettings = {{pieceAt, 9}, {farPieceAt, 9}};
                        place.make(stage);
                    };
                    TestBoard board(setup);
                    auto& level = board.Rules();
                    const auto before = Wealth(level);
                    deed.run(board);
                    board.Settle();
                    const auto after = Wealth(level);
                    for (std::size_t i = 0; i + 1 < before.size(); ++i)
                        EXPECT_GE(after[i], before[i]) << level.state.AllGoals[i].ToString();
                    EXPECT_GE(after.back(), before.back() - 1) << "moves";
                    level.field.ForEach([&](Point p, const Chip& chip, const Cell& cell) {
                        EXPECT_TRUE(chip.IsQuiet() && cell.IsQuiet() && !cell.SwapLocked() && !chip.Blocked())
                            << p.ToString() << chip.ToString();
                    });
                    if (HasFailure())
                        return;
                }
}

}
}
