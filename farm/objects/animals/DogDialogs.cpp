#include "farm/objects/animals/DogDialogs.h"

namespace Bramblewick::Farm::UI::Dog {

static constexpr float fadeTime = 0.3f;

void DogDialogController::OnAwake() {
    startSimpleDialogScale = simpleDialog->localScale();
    startSimpleDialogPosition = simpleDialog->AddRect().anchoredPosition;
    dialogCanvasGroup->alpha = 0;
}

void DogDialogController::FadeIn(Type type, const Callback<>& onShown) {
    simpleDialog->SetActive(type == Type::Simple);
    newAnimalDialog->SetActive(type == Type::NewAnimals);
    iconBubbleDialog->SetActive(type == Type::IconBubble);
    fade.Kill();
    dialogCanvasGroup->alpha = 0;
    fade = Tween::To(dialogCanvasGroup.get(), dialogCanvasGroup->alpha, 1, fadeTime).OnComplete(this, [onShown] {
        onShown();
    });
}

void DogDialogController::FadeOut(std::function<void()> onComplete) {
    fade.Kill();
    fade = Tween::To(dialogCanvasGroup.get(), dialogCanvasGroup->alpha, 0, fadeTime);
    Tween::Wait(this, fadeTime).OnComplete(this, std::move(onComplete));  // also when another one comes meanwhile
}

void DogDialogController::ShowDialog(Type type, std::shared_ptr<DogDialog> dialog) {
    if (!dialog || dialog->Type != type)
        return;
    if (type == Type::IconBubble)
        TryToShowIcon(std::move(dialog));
    else
        ShowOverIcon(std::move(dialog));
}

void DogDialogController::ShowOverIcon(std::shared_ptr<DogDialog> dialog) {
    auto& kind = Of(dialog->Type);
    if (!kind.allowed) {
        kind.queued = std::move(dialog);
        return;
    }
    if (auto* simple = dynamic_cast<SimpleDialog*>(dialog.get())) {
        if (simple->Text.empty())
            return;
        simpleDialogText->SetText(simple->Text);
        simpleDialog->SetLocalScale(startSimpleDialogScale * simple->Scale);
        simpleDialog->AddRect().anchoredPosition = startSimpleDialogPosition + Vec2(0, simple->OffsetY);
    }
    FadeIn(dialog->Type, dialog->OnShown);
    kind.current = std::move(dialog);
    if (auto* icon = CurrentIcon())
        icon->IsHiding = true;
}

void DogDialogController::TryToShowIcon(std::shared_ptr<DogDialog> dialog) {
    auto& kind = Of(Type::IconBubble);
    auto *current = CurrentIcon(), *wanted = static_cast<IconBubbleDialog*>(dialog.get());
    if (!kind.allowed) {
        if (!current || current->Priority < wanted->Priority)
            kind.queued = std::move(dialog);
        return;
    }
    kind.queued = nullptr;
    if (!current || current->IsHiding)
        ShowIcon(std::move(dialog));
    else if (current != wanted && current->Priority < wanted->Priority)
        HideDialog(Type::IconBubble, {this, [this, dialog] {
                                          if (!IsIconCovered())
                                              return ShowIcon(dialog);
                                          Of(Type::IconBubble).current = dialog;
                                          CurrentIcon()->IsHiding = true;
                                      }});
}

void DogDialogController::ShowIcon(std::shared_ptr<DogDialog> dialog) {
    auto& icon = static_cast<IconBubbleDialog&>(*dialog);
    FadeIn(Type::IconBubble, icon.OnShown);
    iconReward->object().SetActive(icon.Icon == Icon::Reward);
    iconExclamation->object().SetActive(icon.Icon == Icon::QuestBlock);
    icon.IsHiding = false;
    Of(Type::IconBubble).current = std::move(dialog);
}

void DogDialogController::HideDialog(Type type, Callback<> onComplete) {
    auto& kind = Of(type);
    if (!kind.current) {
        if (type == Type::IconBubble)
            kind.queued = nullptr;
        return;
    }
    FadeOut([this, type, leaving = kind.current, done = std::move(onComplete)] {
        if (Of(type).current == leaving)
            Of(type).current = nullptr;
        done();
        if (auto icon = Of(Type::IconBubble).current; icon && type != Type::IconBubble && !IsIconCovered())
            TryToShowIcon(icon);
    });
}

void DogDialogController::ChangeAllowingState(Type type, bool value) {
    auto& kind = Of(type);
    if (std::exchange(kind.allowed, value) == value)
        return;
    if (!value)
        HideDialog(type);
    else if (auto queued = kind.queued)
        ShowDialog(type, queued);
}

}
