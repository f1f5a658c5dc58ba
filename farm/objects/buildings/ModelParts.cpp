#include "farm/objects/buildings/ModelParts.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

void PondAreaGraphics::PlayClickReaction(Callback<> onComplete, Callback<> onStart) {
    BuildingGraphics::PlayClickReaction(std::move(onComplete), std::move(onStart));
    for (auto* animator : object().GetComponentsInChildren<Engine::Animator>(true))
        if (animator != Animator() && animator->HasState("Tap"))
            animator->Play("Tap", 0, 0.0f);
}

void DogAccessories::ShowAccessory(const std::string& accessoryKey) {
    auto found = std::ranges::find(accessories, accessoryKey, &AccessoryData::Name);
    if (found == accessories.end())
        return;
    for (auto& thing : found->Objects)
        if (thing)
            thing->SetActive(true);
}

void DogRootsAnimationRepeater::OnStateExited(int nameHash) {
    if (nameHash != Engine::NameHash("InBranches"))
        return;
    if (auto* animator = object().GetComponentInChildren<Engine::Animator>())
        animator->SetTrigger("InBranches");
}

}
