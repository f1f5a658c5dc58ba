#include "match3/mechanics/MatchModifications.h"
#include "match3/mechanics/Match3GameController.h"
#include "match3/mechanics/MoveModifications.h"
#include "match3/model/Require.h"

namespace Bramblewick::Match3::FieldModifications {

// The next sound of a cascade is a step higher.
static void PlayMatchSound(Level& level) { level.sounds.PlayPrefixSoundClampedBy("chip_remove", level.matchCount++); }

void DeleteMatchLine::Modify(Level& level) {
    PlayMatchSound(level);
    // A bonus among them that goes off must not take the others before their turn.
    for (Point p : line)
        level.field.Chips.Change(p).BlockRemoveByExplosion();
    for (Point p : line) {
        level.field.Chips.Change(p).UnlockRemoveByExplosion();
        level.ProcessPosition(delays, p, ProcessInfo::Empty());
    }
    level.view.Shake(line.data(), int(line.size()));
}

static void CreateBonusAtPosition(Level& level, const Delays& cause, Point p, BaseChip child) {
    auto& chip = level.field.Chips.Change(p);
    if (!chip.IsBonus())
        chip.State = ChipState::Dismiss;
    chip.Child = child;
    level.ProcessPosition(cause, p, ProcessInfo::Empty());
}

void CreateBonus::Modify(Level& level) { CreateBonusAtPosition(level, delays, newBonusPosition, child); }

// A chip flies into the new bonus; what is under it is hurt when it has arrived.
static void PutTogether(Level& level, Point p, Point bonus, const Delays& delays) {
    auto chip = level.field.Chips.Hold(p);
    if (!chip->IsAllowState())
        return;
    auto& time = level.durations.chips.putTogether;
    auto kind = chip->Base();
    chip->State = ChipState::Dismiss;
    level.ProcessPosition(delays + Delays{time.FullDuration(), 0}, p, ProcessInfo::Empty());
    level.view.PutTogether(p, bonus, delays).OnIteration(0, [chip] { chip->Finish(ChipState::Dismiss); });
    auto data = level.goals.CheckChipGoal(kind);
    if (!data.IsDefault())
        level.view.AnimateChipGoalCollected(bonus, kind, data, delays + Delays{time.Before + time.Total(), 0})
            .OnFinish([&level, data] { level.goals.Apply(data); });
}

void DeleteMatchLineCreatesBonus::Modify(Level& level) {
    auto& field = level.field;
    Point bonus = newBonusPosition;
    Require(
        std::find(line.begin(), line.end(), bonus) != line.end(), "A new bonus at {0} is none of its match", {bonus});
    std::erase(line, bonus);
    for (Point p : line)
        field.Chips.Change(p).BlockRemoveByExplosion();
    auto& time = level.durations.chips.putTogether;
    CreateBonusAtPosition(level, delays + Delays{time.Before + time.Total(), 0}, bonus, newBonus);
    for (Point p : line) {
        auto& chip = field.Chips.Change(p);
        chip.UnlockRemoveByExplosion();
        if (chip.IsBonus() || chip.HasBarrier() || field.Cells[p].HasBlocker())
            level.ProcessPosition(delays, p, ProcessInfo::Empty());
        else
            PutTogether(level, p, bonus, delays);
    }
    for (Point p : line)
        level.view.LightOut(p);
    level.view.LightOut(bonus);
    PlayMatchSound(level);
}

void Dismiss::Modify(Level& level) {
    auto chipThere = level.field.Chips.Hold(position);
    chipThere->State = ChipState::Dismiss;
    auto data = level.goals.CheckChipGoal(chip);
    // The delay after is spent while it vanishes, not behind it.
    auto time = [this](const Duration& d) {
        auto t = d;
        t.Before += delays.Before;
        t.Durations[t.Durations.size() - 1] += delays.After;
        return t;
    };
    auto& events =
        data.IsDefault() ? level.view.DismissChip(position, time) : level.view.DismissGoalChip(position, delays);
    if (colorBombSound)
        events.OnStart([&level] { level.sounds.PlaySound("chip_remove_1", true); });
    if (data.IsDefault())
        events.OnIteration(0, [chipThere] { chipThere->Finish(ChipState::Dismiss); });
    else
        events.OnFinish([&level, p = position, type = chip.type, data] {
            level.field.Chips.Change(p).Finish(ChipState::Dismiss);
            level.view.AnimateChipGoalCollected(p, {type, ChipBonusType::None}, data, {}).OnFinish([&level, data] {
                level.goals.Apply(data);
            });
        });
}

void Activate::Modify(Level& level) {
    auto& chip = level.field.Chips.Change(point);
    chip.BonusState = ChipBonusState::Inactive;
    chip.AllowRemoveByExplosion();
    chip.UnlockRemoveByExplosion();
    auto info = ProcessInfo::NotOrdered({ProcessType::Chip});
    info.InstigatorPoint = point;
    info.InstigatorChip = chip.Base();
    level.ProcessPosition(delays, point, info);
}

void ActivateBonusSwap::Modify(Level& level) {
    auto wait = [&](Point p) {
        auto& chip = level.field.Chips.Change(p);
        if (chip.IsBonus()) {
            chip.Timer = level.settings.swapActivationDelay;
            chip.BonusState = ChipBonusState::Waiting;
        }
    };
    wait(from);
    if (!isTargetEmpty)
        wait(to);
    Swap{from, to, isTargetEmpty, delays}.Modify(level);
}

void CreateCombination::Modify(Level& level) {
    auto& chips = level.field.Chips;
    for (Point p : {from, to})
        Require(!chips[p].Combo, "Combination at position {0} is already exist.", {p});
    Swap{from, to, false, delays}.Modify(level);
    auto carrier = to, partner = from;
    if (!chips[carrier].IsBonus())
        std::swap(carrier, partner);
    chips.Change(partner).BonusState = ChipBonusState::Activated;
    chips.Change(carrier).BonusState = ChipBonusState::Waiting;
    chips.Change(carrier).Combo = ComboChip{chips.Change(partner).Base(), partner};
}

void ChangeChip::Modify(Level& level) {
    level.field.Chips.Change(position).State = ChipState::Create;
    auto make = [&level, p = position, chip = chip](const Delays& delays) {
        level.field.Chips.Change(p).SetKind(chip);
        level.view.CreateChip(p, chip);
        level.view.UpdateChip(p, chip, delays).OnFinish([&level, p] {
            level.field.Chips.Change(p).Finish(ChipState::Create);
        });
    };
    if (level.field.Chips[position].Exists())
        level.view.DismissChip(position, delays).OnIteration(0, [make] { make({}); });
    else
        make(delays);
}

void TriggeredExplosion::Modify(Level& level) {
    level.sounds.PlaySound("bomb_of_moves");
    level.state.GameLose(true);
    level.dogs.OnClock();
    level.controller->LockSwap(true);
    level.controller->LockMechanics(true);
    level.ui.MovesUpdate(level.state.Moves(), true);
    level.field.Chips.Change(point).BonusState = ChipBonusState::Activated;
    level.field.ForEach([&](Point p, const Chip&, const Cell&) {
        level.ProcessPosition(
            delays, p, ProcessInfo::NotOrdered({ProcessType::Blocker, ProcessType::Chip, ProcessType::Tile}));
    });
    level.view.TriggeredExplosion(point);
}

// ---- What the commands say of themselves in the log, before they change anything ----

std::string ActivateBonusSwap::GetNotifyMessage(const Level& level) const { return level.GetFromToInfo(from, to); }
std::string CreateCombination::GetNotifyMessage(const Level& level) const { return level.GetFromToInfo(from, to); }
std::string DeleteMatchLine::GetNotifyMessage(const Level& level) const { return level.GetManyPointsInfo(line); }
std::string DeleteMatchLineCreatesBonus::GetNotifyMessage(const Level& level) const {
    auto others = line;
    std::erase(others, newBonusPosition);
    return level.assets.log.Format(
        "putTogether", level.GetChipInfo(newBonusPosition, newBonus), level.GetManyPointsInfo(others));
}

}
