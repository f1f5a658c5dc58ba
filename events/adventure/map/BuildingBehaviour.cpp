#include "events/adventure/map/BuildingBehaviour.h"
#include "events/adventure/ui/StageRewardBubbles.h"
#include "farm/world/terrain/CameraController.h"
#include "farm/world/terrain/TerrainInputHandler.h"
#include "ui/elements/CameraUtils.h"

namespace Bramblewick::Events {

void BuildingBehaviour::OnPointerDown(Engine::PointerEvent& event) { input->OnPointerDown(event); }
void BuildingBehaviour::OnPointerUp(Engine::PointerEvent& event) { input->OnPointerUp(event); }

void BuildingBehaviour::OnPointerClick(Engine::PointerEvent& event) {
    const float way = CameraUtils::PXToDP(world(), glm::distance(event.pressPosition, event.position));
    if (way < float(input->dragThreshold) && !event.cancelled && !camera->IsLocking())
        ReactToClick();
}

void BuildingBehaviour::ReactToClick() {
    animator->Play(clickStateName, 0, 0.0f);
    auto showReward = [this] {
        if (rewardPopup)
            rewardPopup->Show(stage);
    };
    camera->CenterCamera(object().WorldPosition() + cameraOffset, {this, showReward}, true, 1);
}

}
