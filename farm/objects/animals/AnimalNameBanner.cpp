#include "farm/objects/animals/AnimalNameBanner.h"

namespace Bramblewick::Farm::MapObjects::Animals {

void AnimalNameBanner::Activate(const Info::AnimalInfo& info) {
    BuildUp();
    animalInfo = &info;
    fade.Kill();
    canvasGroup->alpha = 0;
    isVisible = true;
}

void AnimalNameBanner::Fade(float alpha) {
    fade.Kill();
    fade = Tween::To(canvasGroup.get(), canvasGroup->alpha, alpha, fadeTime);
}

void AnimalNameBanner::Show() {
    if (!animalInfo || (!isVisible && !isVisibleForPhoto))
        return;
    animalName->SetText(animalInfo->Name);
    Fade(1);
}

void AnimalNameBanner::Hide() {
    if (!isVisibleForPhoto)
        Fade(0);
}

void AnimalNameBanner::SetVisibleForPhoto(bool visible) {
    isVisibleForPhoto = visible;
    if (visible)
        Show();
    else
        Hide();
}

void AnimalNameBanner::OnAnimalFadingOut(bool) {
    isVisible = false;
    Hide();
}

}
