/*
 * Drives a progress bar with an effect at its edge, between pictures of an animal's present and
 * next age. amount is the one value behind bar and effect: UpdateInteractionProgress sets or
 * tweens it, and ShowAmount puts it on the screen. OnInteractionCompleted plays the gain, which
 * Hide gives time to be seen before it fades.
 */
#include "farm/view/ui/AnimalLevelProgressIndicator.h"

namespace Bramblewick {

using namespace Engine;

void AnimalLevelProgressIndicator::Show() {
    levelIndicatorTemplate->SetActive(false);
    fade.Kill();
    fade = Tween::To(canvasGroup.get(), canvasGroup->alpha, 1.0f, 0.2f);
}
void AnimalLevelProgressIndicator::Hide() {
    const float admired = levelGainedEffect->IsAlive() ? 0.8f : 0;  // seconds; the effect fades with the bar
    fade.Kill();
    fade = Tween::To(canvasGroup.get(), canvasGroup->alpha, 0.0f, 0.2f).Delayed(admired);
}

void AnimalLevelProgressIndicator::UpdateInteractionProgress(float interactionProgress, bool instantly) {
    // The tween changes amount itself, so a new target midway starts from where the bar stands.
    filling.Kill();
    if (instantly)
        amount = interactionProgress;
    else
        filling = Tween::To(this, amount, interactionProgress, 2).OnUpdate(this, [this] { ShowAmount(); });
    ShowAmount();
}

void AnimalLevelProgressIndicator::ShowAmount() {
    auto& bar = progressImage->object();
    bar.rect()->anchorMax.x = amount;
    auto& way = bar.parent()->rect()->rect;
    // With x = -150 and a width of 300, an amount of 0.5 puts the effect at 0, halfway along.
    fillEffect->object().SetWorldPosition(bar.parent()->ToWorld({way.x + way.width * amount, way.Center().y, 0}));
}

void AnimalLevelProgressIndicator::ShowAges(const Farm::Figure& animal) {
    static constexpr std::string_view ages[] = {"baby", "young", "grown"};
    static constexpr float height = 104;  // on the canvas
    auto split = animal.figure.rfind('_') + 1;
    // For "cow_young" split is 4 and now is 1, so the pictures are cow_young and cow_grown. A
    // grown animal, or a word not in the list, gives grown twice.
    auto now = std::ranges::find(ages, animal.figure.substr(split)) - std::begin(ages);
    auto show = [&](Farm::Figure& picture, std::ptrdiff_t age) {
        picture.Show(animal.figure.substr(0, split) + std::string(ages[std::min<std::ptrdiff_t>(age, 2)]), animal.look);
        picture.object().SetLocalScale(Vec3(height / picture.Height()));
    };
    show(*before, now);
    show(*after, now + 1);
    after->SetClose(true);  // so that the grown animal is sharp at its first sight
}

void AnimalLevelProgressIndicator::OnDisable() {
    after->SetClose(false);
    BaseBehaviour::OnDisable();
}

void AnimalLevelProgressIndicator::OnInteractionCompleted() {
    levelGainedEffect->Stop(true, true);
    levelGainedEffect->Play();
    levelIndicatorTemplate->SetActive(true);
    animator->Play("LevelIndicatorFull");
}

}
