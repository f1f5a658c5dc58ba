#pragma once
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/render/Particles.h"
#include "engine/ui/Widgets.h"
#include "farm/figures/Figure.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

// How far an animal that is cared for is from its next age: a bar between its pictures of now and then, with an effect
// riding on its edge.
class AnimalLevelProgressIndicator : public BaseBehaviour {
public:
    Engine::Link<Engine::SceneObject> levelIndicatorTemplate{this};  // shown when a level is gained
    Engine::Link<Engine::Image> progressImage{this};                 // as wide as its parent when it is full
    Engine::Link<Engine::ParticleSystem> fillEffect{this}, levelGainedEffect{this};
    // The animal as it is, and as it will be.
    Engine::Link<Farm::Figure> before{this}, after{this};
    void ShowAges(const Farm::Figure& animal);
    void Show();
    void Hide();
    void UpdateInteractionProgress(float interactionProgress, bool instantly);  // 0..1; else within two seconds
    void OnInteractionStarted() { fillEffect->Play(); }
    void OnInteractionFinished() { fillEffect->Stop(); }
    void OnInteractionCompleted();
    COMPONENT(AnimalLevelProgressIndicator, BaseBehaviour)
    REFLECT(levelIndicatorTemplate, progressImage, fillEffect, levelGainedEffect, before, after)
private:
    void OnDisable() override;
    void ShowAmount();
    Engine::Self<Engine::CanvasGroup> canvasGroup{this};
    Engine::Self<Engine::Animator> animator{this};
    float amount = 0;
    Engine::Tween fade, filling;
};

}
