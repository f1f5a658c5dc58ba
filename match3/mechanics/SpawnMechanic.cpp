#include "match3/mechanics/SpawnMechanic.h"
#include "match3/mechanics/FieldModifications.h"
#include "match3/model/ChipGenerator.h"

namespace Bramblewick::Match3 {

void SpawnMechanic::ProcessDropSpots() {
    bool any = false;
    for (auto& spot : field.DropSpots) {
        Point p = spot.PointBefore();
        if (!field.IsActivePoint(p) || (!spot.Undirected() && field.Cells[p].Direction != spot.direction))
            continue;
        auto type = field.Chips[p].Type();
        if (type == ChipType::None || !spot.CanPut(type))
            continue;
        level.Modify(FieldModifications::DropIntoSpot{p, spot.position, spot.Undirected()});
        any = true;
    }
    if (!any)
        return;
    for (auto& item : field.DropItems)
        if (item.moveNumber < 0) {
            item.moveNumber = level.state.Moves();
            break;
        }  // the next one may come
}

void SpawnMechanic::Release(std::vector<ScriptedChip>& items, bool allowNegative) {
    const int moves = level.state.Moves(), from = std::max(moves, movesBefore - 1);
    std::erase_if(items, [&](auto& item) {
        bool due = item.moveNumber >= moves && item.moveNumber <= from;
        if (!due && !(allowNegative && item.moveNumber < 0))
            return false;
        dropItemChips.insert(dropItemChips.end(), std::size_t(item.count), {{item.type, item.bonusType}, item.portals});
        return true;
    });
}

void SpawnMechanic::Process(bool open, PlaceSet& places) {
    if (!field.DropItems.empty())
        Release(field.DropItems, false);
    if (!field.SpecialChips.empty())
        Release(field.SpecialChips, true);
    movesBefore = level.state.Moves();
    if (!open || !places.Any())
        return;
    spawnToDropItem.assign(field.SpawnsOut.size(), -1);
    for (int i = 0; i < int(dropItemChips.size()); ++i) {
        std::vector<int> free;
        for (Point p : dropItemChips[std::size_t(i)].spawns) {
            int s = field.FindSpawn(p);
            if (s >= 0 && spawnToDropItem[std::size_t(s)] < 0 &&
                field.CanFallTo(p.NextPoint(field.SpawnsOut[std::size_t(s)].direction)))
                free.push_back(s);
        }
        if (!free.empty())
            spawnToDropItem[std::size_t(level.random.Pick(free))] = i;
    }
    std::vector<int> used;
    for (std::size_t s = 0; s < field.SpawnsOut.size(); ++s) {
        auto& spawn = field.SpawnsOut[s];
        Point target = spawn.position.NextPoint(spawn.direction);
        if (!field.Contains(target) || !places.Has(target) ||
            IsOpposite(field.Cells[target].Direction, spawn.direction))
            continue;
        int item = spawnToDropItem[s];
        BaseChip chip = item < 0 ? field.ChipGenerator->GetNextChip(int(s)) : dropItemChips[std::size_t(item)].chip;
        if (item >= 0)
            used.push_back(item);
        if (chip.type == ChipType::None)
            continue;
        places.Remove(target);
        level.Modify(FieldModifications::Spawn{spawn.position, target, chip});
    }
    std::sort(used.rbegin(), used.rend());
    for (int i : used)
        dropItemChips.erase(dropItemChips.begin() + i);
}

}
