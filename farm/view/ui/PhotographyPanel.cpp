#include "farm/view/ui/PhotographyPanel.h"
#include "engine/anim/Tween.h"
#include "engine/render/Graphics.h"
#include "engine/ui/Canvas.h"
#include "farm/view/ui/AnimalPanel.h"
#include "farm/view/ui/FarmPanel.h"
#include "farm/world/terrain/CameraController.h"
#include "farm/world/terrain/TerrainInputHandler.h"
#include "services/ButtonBackController.h"
#include "sound/AudioManager.h"
#include "triggers/TriggerSystem.h"
#include "ui/Bubble.h"
#include "ui/FarmViewEventQueue.h"
#include "ui/UiManager.h"

namespace Bramblewick::Farm::UI {

using Terrain::TerrainInputHandler;

constexpr float flashTime = 0.5f, windowDelay = 0.1f;  // seconds

void PhotographyPanel::OnAwake() {
    takePhotoBtn->onClick.Add(this, [this] { TakePhoto(); });
    exitBtn->onClick.Add(this, [this] { Hide(); });
    unlockBtn->onClick.Add(this, [this] { ZoomOut(); });
    objActive->object().SetActive(false);
    SetUnlockBtnActive(false);
}

void PhotographyPanel::OnDestroy() { buttonBack->EscapeActions.Remove(this); }

void PhotographyPanel::Show() {
    isCloseUp = terrainInputHandler->Mode == TerrainInputHandler::InputMode::Animal;
    if (isCloseUp) {
        animalPanel->SetLocked(false, 1);
        UpdateAnimalName();
    } else {
        farmViewIndicators->SetVisibleNameAnimalsForPhoto(true);
        cameraController->SetPhotoModeActive(true);
        queue->SetPaused(true);  // nothing opens over the viewfinder
    }
    farmPanel->SetHidden(true);
    SetUnlockBtnActive(isCloseUp);
    SetAnimalNameActive(isCloseUp);
    terrainInputHandler->ExtraMode = TerrainInputHandler::ExtraInputMode::Photography;
    objActive->object().SetActive(true);
    buttonBack->EscapeActions.Remove(this);
    buttonBack->EscapeActions.Add(this, [this] { Hide(); });
    triggerSystem->NotifyEventHappened(Triggers::TriggerEvents::photography_panel_opened);
    HideBubbles();
}

void PhotographyPanel::HideBubbles() {
    farmViewIndicators->SetAnimalBubblesVisible(false);
    if (animalDialog)
        animalDialog->ChangeVisible(false);
}

void PhotographyPanel::Hide() {
    StopRoutine(opening);
    Frame();
    if (isCloseUp) {
        animalPanel->SetLocked(true, 1);
    } else {
        farmViewIndicators->SetVisibleNameAnimalsForPhoto(false);
        farmViewIndicators->UpdateWishIndicators();  // the selected one keeps its name
        farmPanel->SetLocked(false);
        cameraController->SetPhotoModeActive(false);
        queue->SetPaused(false);
    }
    farmPanel->SetHidden(false);
    terrainInputHandler->ExtraMode = TerrainInputHandler::ExtraInputMode::None;
    objActive->object().SetActive(false);
    buttonBack->EscapeActions.Remove(this);
    audioManager->PlaySound("click_exit");
    farmViewIndicators->SetAnimalBubblesVisible(true);
    if (animalDialog)
        animalDialog->ChangeVisible(true);
}

void PhotographyPanel::ZoomOut() {
    if (!animalPanel->Hide())
        return;
    isCloseUp = false;
    queue->SetPaused(true);
    farmViewIndicators->SetVisibleNameAnimalsForPhoto(true);
    SetAnimalNameActive(false);
    SetUnlockBtnActive(false);
    HideBubbles();
}

void PhotographyPanel::Frame() {
    objActive->alpha = 1;
    objActive->interactable = true;
}

void PhotographyPanel::UpdateAnimalName() { nameAnimalText->SetText(animalPanel->GetCurrentName()); }

void PhotographyPanel::TakePhoto() {
    HideBubbles();  // also of those who have come back from a close-up meanwhile
    if (auto* graphics = world().FindService<Engine::Graphics>())
        photo = WhatIsFramed(*graphics);
    objActive->alpha = 0;  // nothing of it looks out from behind the window
    objActive->interactable = false;
    Flash();
    opening = DoAfterDelay(windowDelay, [this] {
        uiManager->ShowDialogWindow(
            "FacebookFarmLevelUpWindow", {.OnCloseCallback = {this, [this] { Frame(); }}}, TargetDialog::NEW);
    });
}

Engine::SpriteRef PhotographyPanel::WhatIsFramed(Engine::Graphics& graphics) {
    auto* canvas = Engine::Canvas::Of(object());
    canvas->SetEnabled(false);  // its buttons aren't part of the picture
    auto all = graphics.CaptureScreen(2);
    canvas->SetEnabled(true);
    auto* frame = objActive->object().FindChild("Frame");
    const Engine::Vec2 shrink = Engine::Vec2(all->width, all->height) / Engine::Screen::Of(world()).Size();
    const Engine::Vec2 middle = Engine::Vec2(frame->WorldPosition()) * shrink;
    const Engine::Vec2 size = frame->rect()->sizeDelta * canvas->ScaleFactor() * shrink;
    auto part = std::make_shared<Engine::Sprite>(*all->sprite);
    part->x = middle.x - size.x / 2;
    part->y = float(all->height) - middle.y - size.y / 2;
    part->width = size.x;
    part->height = size.y;
    return Engine::SpriteRef(part);
}

// The answer to the press. The window may take a moment.
void PhotographyPanel::Flash() {
    flash->object().SetActive(true);
    flash->color.a = 1;
    Engine::Tween::To(flash.get(), flash->color, flash->color.WithAlpha(0), flashTime)
        .RealTime()
        .OnComplete(this, [this] { flash->object().SetActive(false); });
}

void PhotoButton::OnAwake() {
    button->onClick.Add(this, [this] { photographyPanel->Show(); });
}

}
