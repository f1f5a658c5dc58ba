#pragma once
#include "engine/input/Pointer.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick::Audio {

// Sounds when the pointer is released over its object. Silent until the game has started: it asks for no collaborator,
// so that the first scene may have such buttons, too.
class ButtonClickSoundPlayer : public BaseBehaviour, public Engine::IPointerUp {
public:
    std::string soundKey = "click_small";
    void OnPointerUp(Engine::PointerEvent&) override;
    COMPONENT(ButtonClickSoundPlayer, BaseBehaviour, Engine::IPointerUp)
    REFLECT(soundKey)
};

}
