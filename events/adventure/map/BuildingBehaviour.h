#pragma once
#include "engine/anim/Animator.h"
#include "farm/world/terrain/Tappable.h"

namespace Bramblewick::Events {

class PopupRewardsOverlay;

// The house at the end of a stage, or its gift: a tap shows what closing that stage brings.
class BuildingBehaviour : public Farm::Terrain::Tappable {
public:
    void ReactToClick();
    void ShowGiven(int stages);  // so many have been closed, and their gifts opened
    COMPONENT(BuildingBehaviour, Tappable)
    REFLECT(stage, givenFigure, clickStateName, cameraOffset)
protected:
    void OnTap(Engine::PointerEvent&) override { ReactToClick(); }

private:
    Engine::Vec2 Top() const;  // on the screen
    std::int32_t stage = 0;    // from 0
    std::string givenFigure;   // of a gift, once it is open; empty: it stays as it is
    std::string clickStateName = "Tap";
    Engine::Vec3 cameraOffset{0};
    Engine::Child<Engine::Animator> animator{this};
    Reference<PopupRewardsOverlay> rewardPopup{this};
};

}
