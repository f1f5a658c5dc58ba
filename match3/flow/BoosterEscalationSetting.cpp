#include "match3/flow/BoosterEscalationSetting.h"
#include "framework/core/Check.h"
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

int MovesOf(BoosterType type) {
    return type == BoosterType::Moves ? 5 : type == BoosterType::Moves15 ? 15 : type == BoosterType::Moves50 ? 50 : 0;
}

static std::optional<BaseChip> BombOf(BoosterType type, Engine::Random& random) {
    switch (type) {
    case BoosterType::EscalationLineBomb:
        return BaseChip{ChipType::Colorless, random.Range(0, 2) ? ChipBonusType::Horizontal : ChipBonusType::Vertical};
    case BoosterType::EscalationAOEBomb: return BaseChip{ChipType::Colorless, ChipBonusType::AOEStage1};
    case BoosterType::EscalationColorBomb: return BaseChip{ChipType::ColorBomb, ChipBonusType::ColorBomb};
    default: return {};
    }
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
        moves += MovesOf(type);
    game.Continue(moves);
    for (auto type : pack.elements)
        if (auto bomb = BombOf(type, game.level.random))
            PlaceBomb(game.level, *bomb);
}

}
