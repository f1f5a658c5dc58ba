#pragma once
#include "engine/anim/Tween.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

class UiManager;

// Leaves the screen while windows and messages are open: bars and buttons at its edge.
class StepsAside : public BaseBehaviour {
public:
    Engine::Vec2 by{0, 0};  // canvas units
    bool atOnce = false;    // for what windows, too, would have in their picture of the game
    bool IsAway() const { return glm::distance(object().rect()->anchoredPosition, home) > 0.5f; }  // or on its way
    COMPONENT(StepsAside, BaseBehaviour)
    REFLECT(by, atOnce)
protected:
    void OnAwake() override;

private:
    void Slide(Engine::Vec2 to);
    void LeavePicture();  // that is taken now
    Engine::Dependency<UiManager> uiManager{this};
    Engine::Vec2 home{0, 0};
    Engine::Tween motion;
};

}
