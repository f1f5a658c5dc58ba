#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Widgets.h"
#include "farm/objects/animals/AnimalGraphics.h"

namespace Bramblewick::Farm::MapObjects::Animals {

// The name under an animal. Others ask for it; it comes only while its animal is seen.
class AnimalNameBanner : public BaseBehaviour, public AnimalFadeInHandler, public AnimalFadeOutHandler {
public:
    void Activate(const Info::AnimalInfo& info);
    void Show();
    void Hide();
    void SetVisibleForPhoto(bool visible);  // holds it there until it is taken back
    void OnAnimalFadingIn(bool) override { isVisible = true; }
    void OnAnimalFadingOut(bool) override;
    COMPONENT(AnimalNameBanner, BaseBehaviour, AnimalFadeInHandler, AnimalFadeOutHandler)
    REFLECT(animalName, fadeTime)

private:
    void Fade(float alpha);
    Engine::Link<Engine::Text> animalName{this};
    float fadeTime = 0.8f;
    Engine::Self<Engine::CanvasGroup> canvasGroup{this};
    Engine::Tween fade;
    const Info::AnimalInfo* animalInfo = nullptr;  // the saved animal's, which outlives its view
    bool isVisible = false, isVisibleForPhoto = false;
};

}
