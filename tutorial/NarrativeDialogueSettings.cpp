#include "tutorial/NarrativeDialogueSettings.h"
#include <algorithm>

namespace Bramblewick::Narrative {

template <class F> static const NarrativeBlock* Find(const std::vector<NarrativeBlock>& blocks, F&& fits) {
    auto found = std::ranges::find_if(blocks, fits);
    return found == blocks.end() ? nullptr : &*found;
}

const NarrativeBlock* NarrativeDialogueSettings::GetBlock(AnimalAction action, Farm::Info::AnimalType animal) const {
    return Find(blocks, [&](const NarrativeBlock& block) {
        return block.animalTrigger.size() == 1 && block.animalTrigger[0] == AnimalBlockData{action, animal};
    });
}

const NarrativeBlock* NarrativeDialogueSettings::GetBlock(
    BuildingAction action, Farm::Info::BuildingType building, int level) const {
    return Find(blocks, [&](const NarrativeBlock& block) {
        if (block.buildingTrigger.size() != 1)
            return false;
        auto& trigger = block.buildingTrigger[0];
        bool anyLevel = action == BuildingAction::ClearBlocker;
        return trigger.action == action && trigger.building == building && (anyLevel || trigger.level == level);
    });
}

}  // namespace Bramblewick::Narrative
