#include "events/adventure/map/BuildingBehaviour.h"
#include "engine/input/Collider.h"
#include "engine/render/Camera.h"
#include "events/adventure/ui/StageRewardBubbles.h"
#include "farm/figures/Figure.h"
#include "farm/world/terrain/CameraController.h"

namespace Bramblewick::Events {

Engine::Vec2 BuildingBehaviour::Top() const {
    const auto* body = GetComponent<Engine::BoxCollider>();
    const auto top = body ? body->center + Engine::Vec3(0, body->size.y / 2, 0) : Engine::Vec3(0);
    return Engine::Vec2(Engine::Camera::Main(world())->WorldToScreen(object().ToWorld(top)));
}

void BuildingBehaviour::ShowGiven(int stages) {
    if (stage < stages && !givenFigure.empty())
        GetComponent<Farm::Figure>()->Show(givenFigure);
}

void BuildingBehaviour::ReactToClick() {
    animator->Play(clickStateName, 0, 0.0f);
    auto showReward = [this] {
        if (rewardPopup)
            rewardPopup->Show(stage, Top());
    };
    cameraController->CenterCamera(object().WorldPosition() + cameraOffset, {this, showReward}, true, 1);
}

}
