#include "farm/view/ui/AnimalLevelProgressIndicator.h"

namespace Bramblewick {

using namespace Engine;

void AnimalLevelProgressIndicator::Show() {
    levelIndicatorTemplate->SetActive(false);
    fade.Kill();
    fade = Tween::To(canvasGroup.get(), canvasGroup->alpha, 1.0f, 0.2f);
}
void AnimalLevelProgressIndicator::Hide() {
    fade.Kill();
    fade = Tween::To(canvasGroup.get(), canvasGroup->alpha, 0.0f, 0.2f);
}

void AnimalLevelProgressIndicator::UpdateInteractionProgress(float interactionProgress, bool instantly) {
    filling.Kill();
    if (instantly)
        progressImage->fillAmount = interactionProgress;
    else
        filling =
            Tween::To(progressImage.get(), progressImage->fillAmount, interactionProgress, 2).OnUpdate(this, [this] {
                PlaceEffect();
            });
    PlaceEffect();
}

void AnimalLevelProgressIndicator::PlaceEffect() {
    auto& image = progressImage->object();
    float height = image.rect()->rect.height;
    fillEffect->object().SetWorldPosition(image.ToWorld({0, height * progressImage->fillAmount - height * 0.5f, 0}));
}

void AnimalLevelProgressIndicator::OnInteractionCompleted() {
    levelGainedEffect->Stop(true, true);
    levelGainedEffect->Play();
    levelIndicatorTemplate->SetActive(true);
    animator->Play("LevelIndicatorFull");
}

}
