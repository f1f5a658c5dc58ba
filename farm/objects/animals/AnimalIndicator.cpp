#include "farm/objects/animals/AnimalIndicator.h"
#include "farm/objects/animals/AnimalView.h"
#include "ui/elements/ViewHelpers.h"

namespace Bramblewick::Farm::UI {

static constexpr Engine::NameHash blendState = "BlendState";

void AnimalIndicator::Activate(MapObjects::Animals::AnimalView& of, float lift, Vec3 attentionIndicatorSlot) {
    if (!std::exchange(activated, true)) {
        BuildUp();
        animal = &of;
        canvasGroup->alpha = 0;
    }
    if (progressText)
        progressText->SetEnabled(false);
    if (auto* follower = GetComponent<FollowsWorld>())
        follower->offset.y = lift;
    if (auto* mark = attentionSprite ? attentionSprite->GetComponent<FollowsWorld>() : nullptr) {
        mark->Follow(of.object());
        mark->offset.y = attentionIndicatorSlot.y - of.Position().y + (of.Zoomed() ? 2.5f : 0.5f);
    }
}

void AnimalIndicator::Fade(float alpha, std::function<void()> onComplete) {
    fade.Kill();
    fade = Tween::To(canvasGroup.get(), canvasGroup->alpha, alpha, 1);
    if (onComplete)
        fade.OnComplete(this, std::move(onComplete));
}

void AnimalIndicator::ShowPicture(const SpriteRef& wish, float size) {
    progressIcon->sprite = wish;
    Tween::ScaleTo(object(), size, state == State::Hidden ? 0 : 0.35f);
    Fade(1);
}

void AnimalIndicator::ShowIconWithText(
    const SpriteRef& wish, const std::string& text, bool resizeAfter, Callback<> onComplete) {
    if (state != State::Showing_Bubble_Big) {
        animator->ResetTrigger("Hide");
        animator->Play("AnimalIndicatorStart");
        imageBack->SetActive(true);
        progressWish->SetActive(true);
        simpleWish->SetActive(false);
        attentionSprite->SetActive(false);
    }
    ShowPicture(wish, 1.15f);
    onComplete();
    state = State::Showing_Bubble_Big;
    indicatorResizeDelay = {};
    if (resizeAfter)
        indicatorResizeDelay = DoAfterDelay(3, [this, wish, text] { ShowIconSmall(wish, {}, text); });
}

void AnimalIndicator::ShowIconSmall(const SpriteRef& wish, Callback<> onComplete, const std::string&) {
    indicatorResizeDelay = {};
    animator->ResetTrigger("Hide");
    animator->Play(state == State::Showing_Bubble_Big ? "AnimalIndicatorToSmall" : "AnimalIndicatorSmallStart");
    imageBack->SetActive(true);
    progressWish->SetActive(true);
    simpleWish->SetActive(false);
    attentionSprite->SetActive(false);
    ShowPicture(wish, 0.75f);
    onComplete();
    state = State::Showing_Bubble_Small;
}

void AnimalIndicator::Hide() {
    StopRoutine(indicatorResizeDelay);
    indicatorResizeDelay = {};
    if (animator->CurrentState() != blendState)
        animator->SetTrigger("Hide");
    Fade(0, [this] {
        progressWish->SetActive(false);
        simpleWish->SetActive(false);
        state = State::Hidden;
    });
}

void AnimalIndicator::ChangeVisible(bool value) {
    if (rootObjCanvasGroup)
        rootObjCanvasGroup->alpha = value ? 1 : 0;
    if (selectionIndicator)
        selectionIndicator->ChangeVisible(value);
}

void AnimalIndicator::OnStateExited(int) { animator->Play("AnimalIndicatorStatic"); }

}
