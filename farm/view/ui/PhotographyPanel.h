#pragma once
#include "engine/ui/Widgets.h"
#include "farm/world/FarmViewHandlers.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Engine {
class Graphics;
}
namespace Bramblewick {
class ButtonBackController;
class ScreenSpaceAnimalDialog;
class UiManager;
namespace Audio {
class AudioManager;
}
namespace Triggers {
class TriggerSystem;
}
namespace Farm {
class FarmViewEventQueue;
namespace Camera {
class CameraController;
}
namespace Terrain {
class TerrainInputHandler;
}
}
}

namespace Bramblewick::Farm::UI {

class AnimalPanel;
class FarmPanel;

// Photo mode: all that lies over the farm goes, so that the player can frame it, or one animal in its close-up.
class PhotographyPanel : public BaseBehaviour {
public:
    void Show();
    void Hide();
    void TakePhoto();  // and shows it
    void ZoomOut();    // from the close-up to the whole farm
    void SetUnlockBtnActive(bool active) { unlockBtn->object().SetActive(active); }
    void SetAnimalNameActive(bool active) { nameAnimalText->object().SetActive(active); }
    void UpdateAnimalName();
    const Engine::SpriteRef& Photo() const { return photo; }  // the last one; none without a picture
    void ForgetPhoto() { photo = {}; }

    COMPONENT(PhotographyPanel, BaseBehaviour)
protected:
    void OnAwake() override;
    void OnDestroy() override;

private:
    void Frame();  // the viewfinder, as before a photo
    Engine::SpriteRef WhatIsFramed(Engine::Graphics& graphics);
    void Flash();
    void HideBubbles();
    Dependency<Audio::AudioManager> audioManager{this};
    Reference<FarmViewIndicatorsHandler> farmViewIndicators{this};
    Reference<FarmPanel> farmPanel{this};
    Reference<AnimalPanel> animalPanel{this};
    Reference<Camera::CameraController> cameraController{this};
    Reference<ScreenSpaceAnimalDialog> animalDialog{this};
    Reference<Terrain::TerrainInputHandler> terrainInputHandler{this};
    Reference<FarmViewEventQueue> queue{this};
    Dependency<UiManager> uiManager{this};
    Dependency<Triggers::TriggerSystem> triggerSystem{this};
    Dependency<ButtonBackController> buttonBack{this};
    Engine::Child<Engine::CanvasGroup> objActive{this, "ObjActive"};
    Engine::Child<Engine::Button> takePhotoBtn{this, "TakePhotoButton"}, exitBtn{this, "ExitButton"},
        unlockBtn{this, "UnlockButton"};
    Engine::Child<Engine::Text> nameAnimalText{this, "NameAnimalText"};
    Engine::Child<Engine::Image> flash{this, "Flash"};
    Engine::SpriteRef photo;
    Engine::RoutineHandle opening;  // of the window with the photo
    bool isCloseUp = false;         // until the player has gone back to the farm
};

class PhotoButton : public BaseBehaviour {
public:
    void Show() { object().SetActive(true); }
    void Hide() { object().SetActive(false); }
    COMPONENT(PhotoButton, BaseBehaviour)
protected:
    void OnAwake() override;

private:
    Engine::Self<Engine::Button> button{this};
    Reference<PhotographyPanel> photographyPanel{this};
};

}
