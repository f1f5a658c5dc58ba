#pragma once
#include "engine/anim/Animator.h"
#include "framework/core/Callback.h"
#include "ui/elements/StateEvents.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

// The hammer that is seen while a building is improved. It removes itself when its state has been played.
class BuildingHammerView : public Engine::Component {
public:
    std::string stateName = "HammerInProgress";
    void Show(Callback<> onComplete);
    COMPONENT(BuildingHammerView, Engine::Component)
    REFLECT(stateName)
};

}
