#include "match3/mechanics/Boosters.h"
#include "match3/mechanics/Match3GameController.h"

namespace Bramblewick::Match3 {

namespace FieldModifications {

void ApplyBoosterDeleteChip::Modify(Level& level) {
    auto& chip = level.field.Chips.Change(position);
    chip.AllowRemoveByExplosion();
    chip.UnlockRemoveByExplosion();
    chip.AddMark(ChipMark::DestroyedByDeleteBooster);
    auto info = ProcessInfo::GetBoosterInfo(
        BoosterType::DeleteChip, {ProcessType::Blocker, ProcessType::Chip, ProcessType::Tile});
    info.BlockerDamage = -1;
    level.ProcessPosition(Delays{level.durations.boosters.shovelDeleteChip[0], 0} + delays, position, info);
    level.field.Chips.Change(position).StayAfterAll();
    level.view.ShovelDeleteChip(position).OnStart([&level] { level.sounds.PlaySound("booster_shovel"); });
}

void CreatePassiveBooster::Modify(Level& level) {
    level.field.Chips.Change(boosterPosition).Child = newChip;
    level.controller->SetIdleField(false);
    level.view.BringBooster(boosterPosition, newChip, delays).OnFinish([&level] {
        level.sounds.PlaySound("match3_passive_booster_activation");
    });
    const Delays landed{level.durations.boosters.spawnPassiveBooster.FullDuration(), 0};
    level.ProcessPosition(landed + delays, boosterPosition, ProcessInfo::GetBoosterInfo(booster, {ProcessType::Chip}));
}

}

namespace BoosterRules {

bool CanDeleteChip(const Field& field, Point position) {
    if (!field.Contains(position))
        return false;
    auto& cell = field.Cells[position];
    auto& chip = field.Chips[position];
    return (cell.HasBlocker() || cell.HasTile() || chip.Exists()) && !cell.IsHole && !cell.HasContainer() &&
        !cell.SwapLocked() && !chip.IsDropItem() && chip.IsBoosterActivateAllowed();
}

bool CanSwapChips(const Field& field, Point from, Point to) {
    auto free = [&](Point p) {
        if (!field.AllowApplyBooster(p))
            return false;  // also outside the field
        auto& cell = field.Cells[p];
        return !cell.HasBlocker() && !cell.HasContainer() && !cell.SwapLocked();  // locked: a seeker flies to this chip
    };
    return from != to && free(from) && free(to);
}

std::optional<BaseChip> BombOf(BoosterType type, bool upright) {
    using enum BoosterType;
    switch (type) {
    case PassiveLineBombs:
    case EscalationLineBomb:
    case PassiveSingleLineBomb:
        return BaseChip{ChipType::Colorless, upright ? ChipBonusType::Vertical : ChipBonusType::Horizontal};
    case PassiveAOEBombs:
    case EscalationAOEBomb:
    case PassiveSingleAOEBomb: return BaseChip{ChipType::Colorless, ChipBonusType::AOEStage1};
    case PassiveColorBombs:
    case EscalationColorBomb:
    case PassiveSingleColorBomb: return BaseChip{ChipType::ColorBomb, ChipBonusType::ColorBomb};
    default: return std::nullopt;
    }
}

std::vector<Point> FindPoints(Field& field, int count, Engine::Random& random) {
    std::vector<Point> points;
    auto add = [&](auto&& fits) {
        field.ForEach([&](Point p, const Chip& chip, const Cell&) {
            if (field.IsActivePoint(p) && fits(chip))
                points.push_back(p);
        });
    };
    add([](const Chip& chip) {
        return !chip.IsBonus() && !chip.HasBarrier() &&
            (IsSimpleChip(chip.Type()) || chip.Type() == ChipType::Secateurs);
    });
    if (int(points.size()) <= count)
        add([](const Chip& chip) { return !chip.Exists(); });
    if (int(points.size()) <= count)
        add([](const Chip& chip) { return chip.IsMovingBox(); });
    for (std::size_t i = points.size(); i > 1; --i)
        std::swap(points[i - 1], points[std::size_t(random.Range(0, int(i)))]);
    return points;
}

int MovesOf(BoosterType type) {
    using enum BoosterType;
    return type == Moves ? 5 : type == Moves15 ? 15 : type == Moves50 ? 50 : 0;
}

}

}
