/*
 * Runs the screen around one animal seen close up: its buttons, its name, its accessories, its
 * care and the finger that taps or turns it. Show takes the animal and sets the state, SetState
 * fits panels and buttons to it, and Hide lets the animal go unless care or growth still holds it.
 * owner is the animal all of this acts on; it can be null, so callbacks that use it check first.
 * openedAs and wasFullyUpgraded keep how things stood at Show, for when renaming or the visit
 * ends.
 */
#include "farm/view/ui/AnimalPanel.h"
#include "economy/Wallet.h"
#include "farm/objects/animals/AnimalGraphics.h"
#include "farm/objects/animals/AnimalView.h"
#include "farm/objects/animals/PhrasesController.h"
#include "farm/view/ui/AccessoryPanel.h"
#include "farm/view/ui/AnimalGestureHandler.h"
#include "farm/view/ui/ChangeNamePanel.h"
#include "farm/view/ui/FullyUpgradedNotice.h"
#include "farm/view/ui/InteractionPanel.h"
#include "farm/world/AccessoryGenerator.h"
#include "farm/world/AnimalSettings.h"
#include "farm/world/NarrativeEvent.h"
#include "services/ButtonBackController.h"
#include "triggers/TriggerSystem.h"
#include "ui/UiManager.h"

namespace Bramblewick::Farm::UI {

using namespace Engine;
using MapObjects::Animals::AnimalBehaviour;

void AnimalPanel::OnAwake() {
    BindGestures();
    BindCare();
    unlockBtn->onClick.Add(this, [this] { TryClose(); });
    leaveButton->onClick.Add(this, [this] { OnBack(); });
    leaveAccessoriesButton->onClick.Add(this, [this] { OnAccessoryChosen(); });
    changeNameButton->onClick.Add(this, [this] { StartRenaming(); });
    changeAccessoryButton->onClick.Add(this, [this] { ChangeViewState(); });
    renamePanel->RenameConfirmed.Add(this, [this] { OnRenameConfirmed(); });
    renamePanel->NameChanged.Add(this, [this](const std::string& name) {
        if (owner)
            owner->Controller()->SetName(name);
        UpdateName();
    });
    renamePanel->NameTyped.Add(this, [this](const std::string& name) {
        if (state == AnimalPanelState::Renaming)
            nameText->SetText(name);
    });
    accessoryPanel->SetUserController(wallet.get());
    // While a dialog is up the unlock button takes no touches, so the animal can't be left from
    // behind it.
    auto closes = [this](bool can) {
        if (auto* image = unlockBtn->GetComponent<Image>())
            image->raycastTarget = can;
    };
    uiManager->onDialogShowingStarted.Add(this, [closes] { closes(false); });
    uiManager->onAllDialogsClosed.Add(this, [closes] { closes(true); });
}

void AnimalPanel::OnDestroy() {
    uiManager->onDialogShowingStarted.Remove(this);
    uiManager->onAllDialogsClosed.Remove(this);
}

bool AnimalPanel::IsAnimalFullyUpgraded() const { return owner && owner->Controller()->IsFullyUpgraded(); }

void AnimalPanel::Show(AnimalView& target, Wishes::WishInteractor* newInteractor, bool, Callback<> onRename,
    AnimalPanelState animalPanelState) {
    // Care is given up before owner changes, while it still belongs to the former animal.
    interactionPanel->Abandon();
    renamePanel->Hide();  // a name that was being typed belongs to the one before
    owner = &target;
    interactor = newInteractor;
    openedAs = animalPanelState;
    // Hide compares with this to tell whether the animal grew up during the visit.
    wasFullyUpgraded = IsAnimalFullyUpgraded();
    canBeTapped = needMoveCameraToRename = true;
    movedCamera = playingEvolutionAnimation = autoFlip = false;
    InteractionWasStarted = false;
    unlockBtn->interactable = leaveButton->interactable = true;
    renamePanel->Init(farmAnimalSettings->GetAnimalTypeData(target.Controller()->Info().Type));
    UpdateName();
    SetState(animalPanelState);

    if (animalPanelState == AnimalPanelState::SimpleZoom) {
        interactionPanel->ResetTriggerParameters();
    } else if (animalPanelState == AnimalPanelState::Interaction) {
        StartInteraction(true);
    } else if (animalPanelState == AnimalPanelState::Buying) {
        // A new animal has a name at once, also when the player never confirms one.
        onRenameConfirmed = std::move(onRename);
        needMoveCameraToRename = false;
        renamePanel->AutoRename();
        // openedAs stays Buying, which is where OnRenameConfirmed returns to.
        SetState(AnimalPanelState::Renaming);
    }
    unlockAttention->TurnOn();
    unlockButtonAnim->object().SetActive(false);
    auto* kind = farmAnimalSettings->GetAnimalTypeData(target.Controller()->Info().Type);
    auto& info = target.Controller()->Info();
    // Two bought of five to be had turn the mark on; without type data it stays off.
    bool more = accessoryGenerator && kind &&
        info.PurchasedAccessories.size() <
            accessoryGenerator->GetAccessoriesByType(Info::GetArchetype(info.Type), kind->Accessories).size();
    more ? accessoryAttention->TurnOn() : accessoryAttention->TurnOff();
}

void AnimalPanel::SetState(AnimalPanelState newState) {
    state = newState;
    UpdatePanels();
    UpdateButtons();
}

void AnimalPanel::UpdatePanels() {
    interactionPanel->UpdateCanvas(state == AnimalPanelState::Interaction);
    state == AnimalPanelState::Renaming ? renamePanel->Show() : renamePanel->Hide();
    if (state == AnimalPanelState::AccessoryChoosing)
        ShowAccessories();
    else
        accessoryPanel->Hide();
}

void AnimalPanel::UpdateButtons() {
    // These buttons belong to SimpleZoom alone, and the accessories need a grown animal besides,
    // so SetState has to run again after growth for that button to come.
    bool simple = state == AnimalPanelState::SimpleZoom;
    auto set = [](CanvasGroupHandler& button, bool shown) {
        shown ? button.Show() : button.Hide(CanvasGroupHandler::DefaultInstantlySettings);
    };
    set(*unlockButton, simple);
    set(*nameButton, simple);
    set(*photoButton, simple);
    set(*accessoryButton, simple && IsAnimalFullyUpgraded());
}

void AnimalPanel::UpdateName() { nameText->SetText(GetCurrentName()); }

std::string AnimalPanel::GetCurrentName() const { return owner ? owner->Controller()->Info().Name : std::string(); }

void AnimalPanel::SetLocked(bool locked, float fadeTime) {
    fade.Kill();
    canBeTapped = locked;
    swipeHandler->SetActive(locked);
    // Off through both fades, so no button answers half shown; only a finished fade in turns it
    // on.
    mainCanvasGroup->interactable = false;
    // Removed first, so that locking twice doesn't leave two back actions.
    buttonBack->EscapeActions.Remove(this);
    if (locked) {
        buttonBack->EscapeActions.Add(this, [this] { OnBack(); });
        object().SetActive(true);
        mainCanvasGroup->blocksRaycasts = true;
        fade = Tween::To(mainCanvasGroup.get(), mainCanvasGroup->alpha, 1.0f, fadeTime).OnComplete(this, [this] {
            mainCanvasGroup->interactable = true;
        });
    } else {
        fade = Tween::To(mainCanvasGroup.get(), mainCanvasGroup->alpha, 0.0f, fadeTime).OnComplete(this, [this] {
            // Touches are held until the fade out ends, so they don't reach what lies behind a
            // panel still seen.
            mainCanvasGroup->blocksRaycasts = false;
            object().SetActive(false);
        });
    }
}

bool AnimalPanel::Hide() {
    // False means that the panel stays, and nothing has been changed yet.
    if (interactionPanel->LockToHide() || playingEvolutionAnimation)
        return false;
    interactionPanel->Abandon();
    interactionPanel->ResetTriggerParameters();
    renamePanel->Hide();
    accessoryPanel->Hide();
    unlockAttention->TurnOff();
    accessoryAttention->TurnOff();
    StopRoutine(unlockHint);
    if (!owner)
        return true;
    owner->StartZoomOut();
    // Worked out now and captured by value, since owner may be another animal by the time the
    // callback runs.
    bool grownUp = IsAnimalFullyUpgraded() && !wasFullyUpgraded;
    auto type = owner->Controller()->Info().Type;
    UnlockBtnClicked(*owner, {this, [this, grownUp, type] {
                                  using Narrative::AnimalAction;
                                  if (narrativeEvent)
                                      narrativeEvent->HandleAnimalEvent(
                                          grownUp ? AnimalAction::Upgrade_2 : AnimalAction::Upgrade_1, type);
                                  if (grownUp && animalCollection)
                                      animalCollection->NotifyAnimalFullyUpgraded();
                              }});
    return true;
}

void AnimalPanel::TryClose() {
    // One success is enough: the button stays off until the next Show, so a second click can't
    // start the zoom out again.
    if (Hide())
        unlockBtn->interactable = false;
    StopRoutine(unlockHint);
    unlockButtonAnim->object().SetActive(false);
}

// Back in the wardrobe ends just the choosing, and while Buying it does nothing.
void AnimalPanel::OnBack() {
    if (state == AnimalPanelState::AccessoryChoosing)
        OnAccessoryChosen();
    else if (state == AnimalPanelState::Interaction)
        LeaveCare();
    else if (state != AnimalPanelState::Buying)
        TryClose();
}

// What is in the air counts. If that was the last bite, the animal grows, and he stays.
void AnimalPanel::LeaveCare() {
    if (interactionPanel->IsDone() || playingEvolutionAnimation)
        return;
    interactionPanel->Abandon();
    if (owner)
        owner->FinishInteraction(false);
    // If Hide refuses, the button stays usable; once it has closed, a second press is kept out
    // until Show.
    leaveButton->interactable = !Hide();
}

void AnimalPanel::ScheduleUnlockHint() {
    // A new call starts the two seconds over and leaves one hint waiting.
    StopRoutine(unlockHint);
    unlockHint = DoAfterDelay(2, [this] { unlockButtonAnim->object().SetActive(true); });
}

// ---- its name ----

void AnimalPanel::StartRenaming() {
    if (auto* zoom = world().scenes.FindComponent<FarmZoomHandler>(); zoom && owner && needMoveCameraToRename) {
        zoom->ZoomAnimalToAction(owner->object(), AnimalPanelState::Renaming, false);
        movedCamera = true;
    }
    // The field gets the name before the panel is shown and is opened for typing last, once it is
    // there.
    renamePanel->UpdateName(GetCurrentName());
    SetState(AnimalPanelState::Renaming);
    renamePanel->EditName();
}

void AnimalPanel::OnRenameConfirmed() {
    if (state != AnimalPanelState::Renaming)
        return;
    // A bought animal goes back to Buying, where UpdateButtons shows none of the buttons. The
    // state changes before the callback, which so finds the panel out of Renaming.
    SetState(openedAs == AnimalPanelState::Buying ? AnimalPanelState::Buying : AnimalPanelState::SimpleZoom);
    onRenameConfirmed.Take()();
    // The camera goes back only if StartRenaming moved it, and just once for each move.
    if (auto* zoom = world().scenes.FindComponent<FarmZoomHandler>(); zoom && std::exchange(movedCamera, false))
        zoom->UnZoomAnimalToAction();
}

// ---- touching it ----

void AnimalPanel::BindGestures() {
    swipeHandler->OnTap.Add(this, [this](Vec2 place) { OnTap(place); });
    swipeHandler->OnDragStarted.Add(this, [this] { OnDragStarted(); });
    swipeHandler->OnDrag.Add(this, [this](float offset) { OnDrag(offset); });
    swipeHandler->OnDragEnded.Add(this, [this] { OnDragEnded(); });
}

void AnimalPanel::OnTap(Vec2 place) {
    // Care hears of each tap, also of those that the animal doesn't answer.
    interactionPanel->OnTap();
    if (!canBeTapped || !CanInteract())
        return;
    // Its words are about being stroked. Beside its name or the wardrobe there is no room for them: they would hide its
    // face, and what it tries on.
    const bool isTouched = owner->Graphics()->AnimalMeshRenderer()->OnScreen().Contains(place);
    // A lost toss, or a tap beside the animal or in another state, plays the Tap behaviour
    // instead.
    if (isTouched && state == AnimalPanelState::SimpleZoom && ChanceForShow(*this).Coin())
        return owner->TryToSayPhrase(owner->Controller()->Info().Type, MapObjects::Animals::PhraseType::Tap);
    canBeTapped = false;
    Callback<> finished{this, [this] {
                            canBeTapped = true;
                            if (owner)
                                owner->ChangeBehaviour(AnimalBehaviour::Static);
                        }};
    // This leaves the behaviour alone, since another one has taken over; without it a broken tap
    // would block the next ones.
    Callback<> interrupted{this, [this] { canBeTapped = true; }};  // as by a finger that turns it
    owner->ChangeBehaviour(AnimalBehaviour::Tap, true, {}, finished, interrupted);
}

void AnimalPanel::OnDragStarted() {
    if (!CanInteract())
        return;
    isTurning = true;
    startAnimalAngle = owner->object().LocalAngles().y;
    owner->ChangeBehaviour(AnimalBehaviour::Moving, true);
}

void AnimalPanel::OnDrag(float offset) {
    // The offset counts from where the finger went down, so nothing adds up: from 180 a pull of 40
    // to the right gives 140.
    if (isTurning && CanInteract())
        owner->object().SetLocalAngles({0, startAnimalAngle - offset, 0});
}

void AnimalPanel::OnDragEnded() {
    // isTurning is cleared even when owner is gone. CanInteract isn't asked here, so a turn once
    // begun goes back to its starting angle even if touching has been barred meanwhile.
    if (!std::exchange(isTurning, false) || !owner)
        return;
    owner->ChangeBehaviour(AnimalBehaviour::Static, true);
    autoFlip = true;
    owner->Rotate({0, startAnimalAngle, 0}, 0.2f, {this, [this] { autoFlip = false; }});
}

}
