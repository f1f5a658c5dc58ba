#include "farm/view/ui/InteractionPanel.h"
#include "farm/objects/animals/AnimalGraphics.h"
#include "farm/objects/animals/AnimalView.h"
#include "farm/objects/animals/InteractionIcon.h"
#include "framework/core/SceneObjectPool.h"
#include "text/Strings.h"
#include "triggers/TriggerSystem.h"

namespace Bramblewick::Farm::UI {

using namespace Engine;
using namespace Triggers;

void InteractionPanel::UpdateCanvas(bool active) {
    fade.Kill();
    fade = Tween::To(canvasGroup.get(), canvasGroup->alpha, active ? 1.0f : 0.0f, 0.2f);
    canvasGroup->interactable = canvasGroup->blocksRaycasts = active;
}

void InteractionPanel::StartInteraction(AnimalView& animal, Wishes::WishInteractor* interactor) {
    ClearIcon();
    currentInteractor = interactor;
    currentWishObject = interactor ? interactor->GetInteractionTemplate(*wishIconSlot) : nullptr;
    currentIcon = currentWishObject ? currentWishObject->GetComponent<Interactions::InteractionIcon>() : nullptr;
    if (!currentIcon) {
        currentInteractor = nullptr;
        return;
    }
    currentIcon->Owner = &animal;
    currentIcon->Thrown.Add(
        this, [this] { triggerSystem->SetBoolParameter(TriggerBoolParameters::is_interaction_in_progress, true); });
    currentIcon->InteractionStarted.Add(this, [this](const std::any& data) { OnStarted(data); });
    currentIcon->InteractionProgress.Add(this, [this](float value) { OnProgress(value); });
    currentIcon->InteractionEnded.Add(this, [this](bool complete) { OnEnded(complete); });
    currentIcon->PointerDown.Add(this, [this] { WishIconPointDown(); });
    currentIcon->PointerUp.Add(this, [this] { WishIconPointUp(); });
    currentIcon->Activate();
    if (auto* body = animal.Graphics() ? animal.Graphics()->AnimalMeshRenderer() : nullptr)
        levelIndicator->ShowAges(*body);
    levelIndicator->Show();
    levelIndicator->UpdateInteractionProgress(interactor->Progress(), true);
    triggerSystem->SetStringParameter(
        TriggerStringParameters::interaction_type, Lower(ToText(interactor->InteractionType())));
    triggerSystem->SetStringParameter(
        TriggerStringParameters::interaction_resource, Lower(ToText(interactor->Resource())));
    triggerSystem->SetBoolParameter(TriggerBoolParameters::is_interaction_in_progress, false);
    triggerSystem->SetBoolParameter(TriggerBoolParameters::reminder_can_be_shown, true);
    triggerSystem->NotifyEventHappened(TriggerEvents::animal_interaction_started);
}

void InteractionPanel::OnStarted(const std::any& data) {
    InteractionStarted(data);
    levelIndicator->OnInteractionStarted();
    interactionRunning = true;
    timeFromLastInteraction = 0;
    triggerSystem->SetBoolParameter(TriggerBoolParameters::is_interaction_in_progress, true);
    triggerSystem->NotifyEventHappened(TriggerEvents::animal_interaction);
}

void InteractionPanel::OnProgress(float value) {
    timeFromLastInteraction = 0;
    if (!currentInteractor)
        return;
    currentInteractor->SetProgress(value);
    levelIndicator->UpdateInteractionProgress(value, true);
    InteractionProgress(value);
}

void InteractionPanel::OnEnded(bool complete) {
    InteractionFinished(complete);
    levelIndicator->OnInteractionFinished();
    triggerSystem->SetBoolParameter(TriggerBoolParameters::is_interaction_in_progress, false);
    if (complete)
        Finish();
    else
        triggerSystem->NotifyEventHappened(TriggerEvents::animal_interaction);
}

void InteractionPanel::Finish() {
    if (!currentInteractor)
        return;
    levelIndicator->OnInteractionCompleted();
    levelIndicator->Hide();
    ResetTriggerParameters();
    auto set = TriggerSetParameters::used_interaction_tutorials;
    triggerSystem->AddToSet(set, Lower(ToText(currentInteractor->Resource())));
    triggerSystem->AddToSet(set, Lower(ToText(currentInteractor->InteractionType())));
    triggerSystem->SetBoolParameter(TriggerBoolParameters::reminder_can_be_shown, false);
    triggerSystem->NotifyEventHappened(TriggerEvents::animal_interaction_finished);
    ClearIcon();
}

void InteractionPanel::Abandon() {
    if (!currentInteractor)
        return;
    levelIndicator->OnInteractionFinished();
    levelIndicator->Hide();
    triggerSystem->SetBoolParameter(TriggerBoolParameters::is_interaction_in_progress, false);
    triggerSystem->SetBoolParameter(TriggerBoolParameters::reminder_can_be_shown, false);
    ClearIcon();
}

void InteractionPanel::ClearIcon() {
    if (currentWishObject) {
        currentIcon->Deactivate();
        currentIcon->Thrown.Remove(this);
        currentIcon->InteractionStarted.Remove(this);
        currentIcon->InteractionProgress.Remove(this);
        currentIcon->InteractionEnded.Remove(this);
        currentIcon->PointerDown.Remove(this);
        currentIcon->PointerUp.Remove(this);
        objectPool->Put(*currentWishObject);
        WishIconPointUp();  // whatever was held is let go
    }
    currentIcon = nullptr;
    currentInteractor = nullptr;
    currentWishObject = nullptr;
    interactionRunning = false;
}

bool InteractionPanel::IsDone() const { return currentWishObject && currentIcon->IsDone(); }

void InteractionPanel::ResetTriggerParameters() {
    triggerSystem->SetStringParameter(TriggerStringParameters::interaction_type, "none");
    triggerSystem->SetStringParameter(TriggerStringParameters::interaction_resource, "none");
    timeFromLastInteraction = 0;
}

void InteractionPanel::OnTap() {
    if (currentWishObject)
        currentIcon->OnTap();
}

void InteractionPanel::OnFixedUpdate() {
    if (!currentInteractor)
        return;
    timeFromLastInteraction += Scheduler::fixedStep;
    if (timeFromLastInteraction >= 0.5f && interactionRunning) {
        interactionRunning = false;
        InteractionStopped();
    }
}

}
