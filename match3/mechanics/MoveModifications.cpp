#include "match3/mechanics/MoveModifications.h"
#include "match3/mechanics/Match3GameController.h"

namespace Bramblewick::Match3::FieldModifications {

void SwapBase::Modify(Level& level) {
    auto a = level.field.Chips.Hold(from), b = level.field.Chips.Hold(to);
    a->State = b->State = ChipState::Move;
    level.field.SwapChips(from, to);
    level.view.Swap(from, to, delays, isTargetEmpty).OnFinish([a, b] {
        a->Finish(ChipState::Move);
        b->Finish(ChipState::Move);
    });
}

void Swap::Modify(Level& level) {
    level.state.SetMoves(level.state.Moves() - 1);
    level.controller->NotifySwap(from, to);
    SwapBase{from, to, isTargetEmpty, delays}.Modify(level);
}

void WrongSwap::Modify(Level& level) {
    auto a = level.field.Chips.Hold(from), b = level.field.Chips.Hold(to);
    a->State = b->State = ChipState::Move;
    level.sounds.PlaySound("chip_switch_fail");
    level.view.WrongSwap(from, to, delays, isTargetEmpty).OnFinish([a, b] {
        a->Finish(ChipState::Move);
        b->Finish(ChipState::Move);
    });
}

void Fall::Modify(Level& level) {
    level.field.Chips.Swap(from, to);  // the target held an empty chip
    auto& chip = level.field.Chips.Change(to);
    chip.State = ChipState::Fall;
    bool straight = from.OnSameLine(to);
    chip.SlidFrom = straight ? Point::Default : from;
    chip.Detours = std::uint8_t(chip.Detours + !straight);
    level.view.Fall(from, to).OnFinish([&level, to = to] { level.field.Chips.Change(to).Finish(ChipState::Fall); });
}

void FallFinished::Modify(Level& level) {
    level.field.Chips.Change(point).State = ChipState::FallFinishing;
    level.view.FallFinished(point).OnFinish(
        [&level, point = point] { level.field.Chips.Change(point).Finish(ChipState::FallFinishing); });
    if (level.field.HasRoad(point))
        level.view.FallChipOnLily(point);
}

void DropIntoSpot::Modify(Level& level) {
    level.field.Chips.Change(from).State = ChipState::PutIntoSpawn;
    level.view.DropIntoSpot(from, spotPosition)
        .OnStart([&level] { level.sounds.PlaySound("drop_item_fall"); })
        .OnFinish([&level, from = from, spot = spotPosition] {
            level.field.Chips.Change(from).Finish(ChipState::PutIntoSpawn);
            auto data = level.goals.CheckGoal(GoalType::DropItem);
            if (!data.IsDefault())
                level.view.AnimateDropItemCollected(spot, data.Resource, data.Spot, {}).OnFinish([&level, data] {
                    level.goals.Apply(data);
                });
        });
    if (isWaterSpot)
        level.view.SpawnFXOnField(spotPosition, "WaterSpotFX", delays);
}

void Spawn::Modify(Level& level) {
    Point to = targetPosition;
    level.field.SetChip(to, chip);
    level.field.Chips.Change(to).State = ChipState::Fall;
    level.view.Spawn(spawnPosition, to, chip).OnFinish([&level, to] {
        level.field.Chips.Change(to).Finish(ChipState::Fall);
    });
}

void AddChip::Modify(Level& level) {
    level.field.Chips.Set(position, level.field.MakeChip(chip, barrier));
    level.view.AddChipSilently(position, chip);
    if (level.field.Chips[position].HasBarrier())
        level.view.AddBarrierToChip(position, barrier);
}

void TeleportChip::Modify(Level& level) {
    level.field.Chips.Swap(from, to);  // the exit held an empty chip
    auto chip = level.field.Chips.Hold(to);
    chip->State = ChipState::Fall;
    ++chip->Detours;
    level.view.TeleportChip(from, to).OnIteration(0, [chip] { chip->Finish(ChipState::Fall); });
}

// Neighbours and diagonal ones are straight; everything else wraps around to the other end.
static bool IsStraightMove(Point from, Point to) { return (to - from).MaxLength() < 2; }

void MoveOnRoadLily::Modify(Level& level) {
    auto& field = level.field;
    ChipPtr a, b;
    if (fullMod) {
        field.Cells.Swap(from, to);
        std::swap(field.Cells.Change(from).Direction,
            field.Cells.Change(to).Direction);  // gravity stays: else it might turn in a circle
        field.SwapChips(from, to);
        if (field.Cells[to].IsFieldish()) {
            a = field.Chips.Hold(from);
            b = field.Chips.Hold(to);
            a->State = b->State = ChipState::MoveOnRoad;
        }
    }
    bool straight = IsStraightMove(from, to);
    if (field.Cells[to].IsFieldish())
        (straight ? level.view.MoveLilyOnRoad(from, to) : level.view.MoveLilyTornEdge(from, to)).OnFinish([a, b] {
            if (a) {
                a->Finish(ChipState::MoveOnRoad);
                b->Finish(ChipState::MoveOnRoad);
            }
        });
    if (!field.Chips[to].Exists())
        return;
    if (straight)
        level.view.MoveChipOnRoad(from, to);
    else
        level.view.MoveChipTornEdge(from, to);
}

void WindMove::Modify(Level& level) {
    if (needModification)
        level.field.SwapChips(from, to);
    if (!needAnimate)
        return;
    auto chip = level.field.Chips.Hold(to);
    chip->State = ChipState::Move;
    (IsStraightMove(from, to) ? level.view.MoveChipOnRoad(from, to) : level.view.MoveChipTornEdge(from, to))
        .OnFinish([chip] { chip->Finish(ChipState::Move); });
}

void WindBlow::Modify(Level& level) {
    level.sounds.PlaySound("wind");
    level.view.ShowWindBlow(begin, end);
}

void Shuffle::Modify(Level& level) {
    level.field.SwapChips(from, to);
    auto a = level.field.Chips.Hold(from), b = level.field.Chips.Hold(to);
    a->State = b->State = ChipState::Shuffle;
    (from == to ? level.view.Shuffle(from) : level.view.Shuffle(from, to)).OnFinish([a, b] {
        a->Finish(ChipState::Shuffle);
        b->Finish(ChipState::Shuffle);
    });
}

// ---- What the commands say of themselves in the log, before they change anything ----

std::string SwapBase::GetNotifyMessage(const Level& level) const { return level.GetFromToInfo(from, to); }
std::string Swap::GetNotifyMessage(const Level& level) const { return level.GetFromToInfo(from, to); }
std::string Fall::GetNotifyMessage(const Level& level) const { return level.GetFromToInfo(from, to); }
std::string MoveOnRoadLily::GetNotifyMessage(const Level& level) const { return level.GetFromToInfo(from, to); }
std::string Spawn::GetNotifyMessage(const Level& level) const {
    return level.assets.log.Format("fromTo", level.GetChipInfo(spawnPosition, chip), targetPosition.ToString());
}
std::string AddChip::GetNotifyMessage(const Level& level) const { return level.GetChipInfo(position, chip); }

}
