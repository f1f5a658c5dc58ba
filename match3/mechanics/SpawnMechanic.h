#pragma once
#include "match3/mechanics/FieldMechanic.h"

namespace Bramblewick::Match3 {

// Exits for drop items, and spawners for new chips.
struct SpawnMechanic : FieldMechanic {
    using FieldMechanic::FieldMechanic;
    void ProcessDropSpots();
    void Process(bool open, PlaceSet& places);  // whether there may be room for a new chip, and where
    bool MoreDropItems() const { return !field.DropItems.empty() || !dropItemChips.empty(); }

private:
    struct ReadyDropItem {
        BaseChip chip;
        std::vector<Point> spawns;
    };
    void Release(std::vector<ScriptedChip>& items, bool allowNegative);
    int movesBefore = level.state.Moves();     // in the last step: the level's moves may skip a number
    std::vector<ReadyDropItem> dropItemChips;  // released, waiting for a free spawner
    std::vector<int> spawnToDropItem;          // by spawner, in this step; -1
};

}
