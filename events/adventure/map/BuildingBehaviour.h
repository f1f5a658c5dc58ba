#pragma once
#include "engine/anim/Animator.h"
#include "engine/input/Pointer.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Bramblewick::Farm {
namespace Camera {
class CameraController;
}
namespace Terrain {
class TerrainInputHandler;
}
}

namespace Bramblewick::Events {

class PopupRewardsOverlay;

// The house at the end of a stage, or its gift: a tap shows what closing that stage brings.
class BuildingBehaviour : public BaseBehaviour,
                          public Engine::IPointerDown,
                          public Engine::IPointerUp,
                          public Engine::IPointerClick {
public:
    void ReactToClick();
    void OnPointerDown(Engine::PointerEvent& event) override;  // a drag that begins here moves the map
    void OnPointerUp(Engine::PointerEvent& event) override;
    void OnPointerClick(Engine::PointerEvent& event) override;

    COMPONENT(BuildingBehaviour, BaseBehaviour, Engine::IPointerDown, Engine::IPointerUp, Engine::IPointerClick)
    REFLECT(stage, clickStateName, cameraOffset)
private:
    Engine::Vec2 Top() const;  // on the screen
    std::int32_t stage = 0;    // from 0
    std::string clickStateName = "Tap";
    Engine::Vec3 cameraOffset{0};
    Engine::Child<Engine::Animator> animator{this};
    Reference<Farm::Camera::CameraController> camera{this};
    Reference<Farm::Terrain::TerrainInputHandler> input{this};
    Reference<PopupRewardsOverlay> rewardPopup{this};
};

}
