#include "match3/flow/BoosterEscalationSetting.h"
#include "framework/core/Check.h"
#include "match3/mechanics/Boosters.h"
#include "match3/mechanics/FieldModifications.h"
#include "match3/mechanics/Match3GameController.h"

namespace Bramblewick::Match3 {

const BoosterEscalationPack& BoosterEscalationSetting::GetBoosterEscalationPack(int attempt) const {
    Check::False(boosterEscalationPacks.empty(), "There is no pack to play on with");
    auto* best = &boosterEscalationPacks.front();
    for (auto& pack : boosterEscalationPacks)
        if (pack.attempt <= attempt)
            best = &pack;
    return *best;
}

static void PlaceBomb(Level& level, BaseChip bomb) {
    std::vector<Point> points;
    level.field.ForEach([&](Point p, Chip& c, Cell& cell) {
        if (cell.IsFieldish() && !cell.HasBlocker() && IsSimpleChip(c.Type()) && c.IsMatchAllowed() && !c.IsBonus() &&
            c.IsAllowState())
            points.push_back(p);
    });
    if (points.empty())
        return level.Warn("There is no free chip for a bomb that was bought");
    level.Modify(FieldModifications::CreateBonus{level.random.Pick(points), bomb});
}

void ApplyEscalationPack(Match3GameController& game, const BoosterEscalationPack& pack) {
    int moves = 0;
    for (auto type : pack.elements)
        moves += BoosterRules::MovesOf(type);
    game.Continue(moves);
    for (auto type : pack.elements)
        if (auto bomb = BoosterRules::BombOf(type, game.level.random.Range(0, 2) == 1))
            PlaceBomb(game.level, *bomb);
}

}
