#include "farm/objects/animals/AnimalDialog.h"
#include "ui/elements/ViewHelpers.h"

namespace Bramblewick::Farm::UI {

using namespace Engine;

static constexpr float fadeTime = 0.3f;

void AnimalDialog::Activate(float lift) {
    GetComponent<FollowsWorld>()->offset = {0, lift, 0};
    SetActive(false);
}

void AnimalDialog::Show(const std::string& message, float time) {
    SetActive(true);
    activeSequence.Kill();
    canvasGroup->alpha = 0;
    text->SetText(message);
    activeSequence = Tween::Sequence(this).Append(Tween::To(canvasGroup.get(), canvasGroup->alpha, 1.0f, fadeTime));
    if (time > 0)
        activeSequence.Interval(time).OnComplete(this, [this] { Hide(); });
}

void AnimalDialog::Hide() {
    activeSequence.Kill();
    activeSequence =
        Tween::To(canvasGroup.get(), canvasGroup->alpha, 0.0f, fadeTime).OnComplete(this, [this] { SetActive(false); });
}

}
