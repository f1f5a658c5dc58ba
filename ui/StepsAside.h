#pragma once
#include "engine/anim/Tween.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

class UiManager;

// Leaves the screen while windows and messages are open: bars and buttons at its edge.
class StepsAside : public BaseBehaviour {
public:
    Engine::Vec2 by{0, 0};  // canvas units
    COMPONENT(StepsAside, BaseBehaviour)
    REFLECT(by)
protected:
    void OnAwake() override;

private:
    void Slide(Engine::Vec2 to);
    Engine::Dependency<UiManager> uiManager{this};
    Engine::Vec2 home{0, 0};
    Engine::Tween motion;
};

}
