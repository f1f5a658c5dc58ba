#pragma once
#include "engine/anim/Tween.h"
#include "engine/render/Renderer.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

// The ring under the chosen animal.
class AnimalSelectionIndicator : public BaseBehaviour {
public:
    void Show(float timeout);  // seconds; a Hide before that keeps it away
    void Hide();
    void ChangeVisible(bool value) { image->SetEnabled(value); }  // for a while, whether it shows or not
    COMPONENT(AnimalSelectionIndicator, BaseBehaviour)
private:
    Engine::Routine Appear(float timeout);
    void Fade(float alpha);
    Engine::Self<Engine::SpriteRenderer> image{this};
    Engine::Tween fade;
    bool willShow = false;
};

}
