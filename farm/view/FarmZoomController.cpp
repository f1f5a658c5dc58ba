#include "farm/view/FarmZoomController.h"
#include "engine/anim/Tween.h"
#include "engine/render/Screen.h"
#include "farm/objects/animals/AnimalView.h"
#include "farm/objects/buildings/BuildingView.h"
#include "farm/objects/buildings/SlotInteractors.h"
#include "farm/view/CloseUpBackdrop.h"
#include "farm/view/ui/AnimalPanel.h"
#include "farm/view/ui/FarmPanel.h"
#include "farm/world/AnimalSettings.h"
#include "farm/world/FarmHandlers.h"
#include "farm/world/NarrativeEvent.h"
#include "farm/world/terrain/TerrainGrid.h"
#include "farm/world/terrain/TerrainInputHandler.h"
#include "framework/core/Check.h"
#include "sound/AudioManager.h"
#include "triggers/TriggerSystem.h"
#include "ui/elements/EffectPlayers.h"
#include "ui/EventInterceptionOverlay.h"
#include "ui/FarmViewEventQueue.h"

namespace Bramblewick::Farm {

using InputMode = Terrain::TerrainInputHandler::InputMode;
using MapObjects::Animals::AnimalView;
using Triggers::TriggerBoolParameters, Triggers::TriggerEvents;

namespace {
constexpr float fadeTime = 1;        // seconds
constexpr float farAway = 100;       // units: from there on others don't fade
constexpr float usualDistance = 10;  // for which offsets are written: a nearer camera moves less
constexpr float dropHeight = 2, dropTime = 0.3f;
constexpr float actionTime = 0.5f;  // of a move to the name or the accessories
constexpr float hintDelay = 2;      // until "tap to continue"
}

void FarmZoomController::Activate() {
    BuildUp();
    triggers->SetBoolParameter(TriggerBoolParameters::is_in_animal_zoom, false);
}

// ---- in ----
void FarmZoomController::LockOn(AnimalView& animal, Engine::Vec3 offset, Engine::Vec3 angle, Callback<> onComplete) {
    const float time = camera ? camera->LockCamera(animal,
                                    {this,
                                        [this, onComplete] {
                                            triggers->NotifyEventHappened(TriggerEvents::animal_zoomed);
                                            onComplete();
                                        }},
                                    offset, angle)
                              : fadeTime;
    Check::True(bool(animalPanel), "Animal Panel is null");
    Watch(animal);
    if (backdrop)
        backdrop->Begin();
    animalPanel->SetLocked(true, time);
    farmPanel->SetLocked(true);
    terrain->AnimalCellUpdateForInteraction(animal, true);
    indicators->SetAnimalPopupsEnabled(false);
    indicators->SetAnimalReadyIndicatorEnabled(false);
    for (auto* other : animals->Animals()) {
        other->SetIsZoomed(other == &animal);
        if (other == &animal)
            continue;
        const bool isNear = glm::distance(other->Position(), animal.Position()) < farAway;
        if (auto* slot = other->ActiveSlotInteractor(); slot && isNear)
            slot->LetGo();
        Hold(*other);
        if (isNear)
            other->FadeOut(false);
    }
    indicators->HideWishIndicators();
    indicators->HideNewAnimalPopup();
    animals->HideAnimalSelection();
    visibility->HideBuildings(animal.object());
    visibility->HideTerrainObjects();
    visibility->HideDecorations();
    triggers->SetBoolParameter(TriggerBoolParameters::is_in_animal_zoom, true);
}

void FarmZoomController::Hold(AnimalView& animal) {
    if (animal.Locked())
        return;
    animal.Lock();
    held.push_back(&animal);
}

void FarmZoomController::LetGo(AnimalView* but) {
    for (auto* animal : animals->Animals()) {
        if (animal == but)
            continue;
        if (std::erase(held, animal)) {
            animal->Stop();
            animal->ChangeState(AnimalView::State::Static);
            animal->UnLock();
        }
        animal->FadeIn(false);
    }
    held.clear();
}

void FarmZoomController::ZoomAnimal(AnimalView& animal, Wishes::WishInteractor* interactor, AnimalPanelState state) {
    queue->SetPaused(true);
    terrainInput->Mode = InputMode::Animal;
    indicators->SetVisibleNameAnimalsForPhoto(false);
    animals->SetSelectedAnimal(&animal);
    animal.Lock();
    animal.StartZoomIn(interactor);
    Check::True(bool(farmPanel), "Farm Panel is null");
    farmPanel->SetPanelCoinsLocked(true);
    animal.LookToCamera(false, false, !interactor);
    if (!animal.IsZoomed())  // else care begins in its close-up
        visibility->FadeHidden();
    LockOn(animal, {}, {}, {});
    animalPanel->Show(animal, interactor, false, {}, state);
    if (auto& wish = animal.Controller()->Wish(); wish.IsRealWish() && !wish.CanBuy())
        triggers->SetBoolParameter(TriggerBoolParameters::zoommed_animal_have_wish, true);
    farmAnimals->SetZoomAnimal(animal.Controller());
}

// The camera makes room for what it will be in a moment, and follows the window's shape.
void FarmZoomController::Watch(AnimalView& animal) {
    Forget(animal);
    animal.Controller()->OnUpgraded.Add(this, [this, &animal](auto&) { camera->LockCamera(animal, {}); });
    Engine::Screen::Of(world()).onResized.Add(this, [this, &animal] {
        camera->LockCamera(animal, {});
        ZoomAnimalToAction(animal.object(), animalPanel->State(), false);
    });
    animal.WishMet.Add(this, [this](AnimalView&, int) {
        if (backdrop)
            backdrop->Celebrate();
    });
}

void FarmZoomController::Forget(AnimalView& animal) {
    Engine::Screen::Of(world()).onResized.Remove(this);
    animal.Controller()->OnUpgraded.Remove(this);
    animal.WishMet.Remove(this);
}

// ---- out ----
void FarmZoomController::SelectAnotherWish() {
    if (auto* selected = animals->SelectedAnimal(); selected && !selected->Controller()->Wish().IsRealWish())
        animals->SelectAnimalWithWish();
}

void FarmZoomController::UnlockCamera(AnimalView& animal, Callback<> onComplete) {
    queue->SetPaused(false);
    Forget(animal);
    if (backdrop)
        backdrop->End();
    terrainInput->Mode = InputMode::Normal;
    animals->SetSelectedAnimal(nullptr);
    farmAnimals->SetZoomAnimal(nullptr);
    animal.Controller()->Wish().SetIndicatorMode(Wishes::WishIndicatorMode::Big);
    indicators->SetAnimalPopupsEnabled(true);
    if (camera) {
        triggers->NotifyEventHappened(TriggerEvents::animal_zooming_out);
        camera->UnlockCamera({this, [this, onComplete] {
                                  triggers->NotifyEventHappened(TriggerEvents::animal_zoomed_out);
                                  triggers->SetBoolParameter(TriggerBoolParameters::is_in_animal_zoom, false);
                                  triggers->SetBoolParameter(TriggerBoolParameters::is_buy_animal_zoom, false);
                                  SelectAnotherWish();
                                  onComplete();
                                  AnimalUnlocked();
                              }});
    }
    animalPanel->SetLocked(false, fadeTime);
    farmPanel->SetLocked(false);
    farmPanel->SetPanelCoinsLocked(false);
    visibility->ShowHiddenSceneObjects();
    visibility->ShowDecorations();
    terrain->AnimalCellUpdateForInteraction(animal, false);
    animal.HideBubble();
    animal.StartZoomOut();
    animal.UnLock();
    indicators->SetAnimalReadyIndicatorEnabled(true);
    animal.SetIsZoomed(false);
    LetGo(&animal);
    animals->SetSelectedAnimal(&animal);
    indicators->UpdateWishIndicators();
    animals->UpdateAnimalSelection();
    triggers->SetBoolParameter(TriggerBoolParameters::is_in_animal_zoom, false);
    triggers->SetBoolParameter(TriggerBoolParameters::zoommed_animal_have_wish, false);
}

// ---- a new animal ----
void FarmZoomController::PerformBuyZoom(
    AnimalView& animal, const std::string& textKey, Callback<> onComplete, AnimalPanelState state) {
    queue->SetPaused(true);
    animalBeingBought = &animal;
    isNamed = false;
    for (auto* other : animals->Animals())
        if (other != &animal)
            other->FadeOut(true);
    indicators->SetAnimalBubblesEnabled(false);
    animal.Lock();
    animal.LookToCamera(true, false, true);
    overlay->Show(this);
    animal.FadeOut(true);
    camera->SetPointCameraLooksAt(animal.Position());
    animal.FadeIn(true);
    triggers->SetBoolParameter(TriggerBoolParameters::is_buy_animal_zoom, true);

    const Engine::Vec3 place = animal.object().localPosition();
    animal.object().SetLocalPosition(place + Engine::Vec3(0, dropHeight, 0));
    Engine::Tween::LocalMove(animal.object(), place, dropTime)
        .Eased(Engine::Ease::InCirc)
        .OnComplete(this, [=, this, &animal] { Land(animal, textKey, onComplete, state); });
}

void FarmZoomController::Land(
    AnimalView& animal, const std::string& textKey, const Callback<>& onComplete, AnimalPanelState state) {
    if (setupEmitter) {
        setupEmitter->object().SetWorldPosition(animal.Position());
        setupEmitter->Emit();
    }
    audio->PlaySound("buy");
    terrainInput->Mode = InputMode::Animal;
    const float distance = animalSettings->GetLookCamera(animal.Info().Type, animal.Info().Level).Zoom;
    const Callback<> there(this, [this] {
        if (!isNamed)
            overlay->Hide();
    });
    if (backdrop)
        backdrop->TakePicture();  // the camera still rests, and much is taken out of its way at once
    LockOn(animal, offsetRenameAnimalPos * (distance / usualDistance), offsetRenameAnimalAngle, there);
    farmPanel->SetLocked(true);
    animalPanel->Show(animal, nullptr, true, {this, [=, this] { Named(textKey, onComplete); }}, state);
}

void FarmZoomController::Named(const std::string& textKey, const Callback<>& onComplete) {
    isNamed = true;
    overlay->Hide();  // it's there still when the name was quicker than the camera
    overlay->Show(this, {this, [this] { FinishBuying(); }});
    overlay->SetTapToContinue(true, hintDelay);
    indicators->UpdateWishIndicators();
    triggers->NotifyEventHappened(TriggerEvents::animal_purchase_finished);
    if (!animalBeingBought)
        return;
    camera->LockCamera(*animalBeingBought, {});  // the place for its name is free again: there is room for its words
    animalBeingBought->RunTutorialBehavior(textKey, true, {this, [this, onComplete] {
                                                               onComplete();
                                                               indicators->SetAnimalBubblesEnabled(true);
                                                           }});
}

void FarmZoomController::FinishBuying() {
    Engine::Ptr<AnimalView> animal = animalBeingBought;
    if (!animal)
        return;
    animal->HideBubble();
    overlay->Hide();
    UnlockCamera(*animal, {this, [this, type = animal->Info().Type] {
                               if (narrative)
                                   narrative->HandleAnimalEvent(Narrative::AnimalAction::Buy, type);
                               animalBeingBought = nullptr;
                           }});
    animals->SetSelectedAnimal(animal.get());
}

// ---- aside, for its name or what it wears ----
void FarmZoomController::ZoomAnimalToAction(Engine::SceneObject& owner, AnimalPanelState action, bool saveZoom) {
    if (auto* animal = owner.GetComponent<AnimalView>())
        animal->StartZoomIn(nullptr);  // it ends what it says, or was about to say
    oldZoomParam = camera->GetCurrentZoomParams();
    Engine::Vec3 position{0}, angle{0};
    if (action == AnimalPanelState::AccessoryChoosing) {
        position = offsetAccessorySelectAnimalPos;
        angle = offsetAccessorySelectAnimalAngle;
    } else if (action == AnimalPanelState::Renaming) {
        position = offsetRenameAnimalPos;
        angle = offsetRenameAnimalAngle;
    }
    position *= oldZoomParam.zoom / usualDistance;
    camera->LockCamera(
        oldZoomParam.position + position, oldZoomParam.angle + angle, oldZoomParam.zoom, actionTime, {}, 0, saveZoom);
}

void FarmZoomController::UnZoomAnimalToAction() {  // still in the close-up: what else is to be shown waits on
    camera->LockCamera(oldZoomParam.position, oldZoomParam.angle, oldZoomParam.zoom, actionTime, {}, 0, false);
}

// ---- a building ----
void FarmZoomController::OnZoomInBuilding(BuildingView& building) {
    queue->SetPaused(true);
    for (auto* animal : animals->Animals()) {
        Hold(*animal);
        animal->FadeOut(true);
    }
    farmPanel->SetLocked(true);
    indicators->HideWishIndicators();
    indicators->HideNewAnimalPopup();
    visibility->HideBuildings(building.object());
    visibility->HideDecorations();
    visibility->HideTerrainObjects();
    building.SetOutlineActive(true);
    buildings->SetSelectedBuilding(&building);
}

void FarmZoomController::ZoomOutBuilding() {
    if (auto* building = buildings->SelectedBuilding())
        building->SetOutlineActive(false);
    if (camera)
        camera->UnlockCamera({this, [this] { SelectAnotherWish(); }});
    OnZoomOutBuilding();
}

void FarmZoomController::OnZoomOutBuilding() {
    queue->SetPaused(false);
    farmPanel->SetLocked(false);
    visibility->ShowHiddenSceneObjects();
    visibility->ShowDecorations();
    for (auto* animal : animals->Animals())
        animal->Controller()->Wish().SetForceReadyIndicatorDisabled(false);
    LetGo();
    indicators->UpdateWishIndicators();
    animals->UpdateAnimalSelection();
    SelectAnotherWish();
}

}
