#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Widgets.h"
#include "farm/world/FarmViewHandlers.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Offered.h"
#include "framework/core/Reference.h"
#include "ui/elements/AttentionCatcher.h"
#include "ui/elements/CanvasGroupHandler.h"
#include <any>

namespace Bramblewick {
class AccessoryIcons;
class ButtonBackController;
class EventInterceptionOverlay;
class UiManager;
struct Wallet;
namespace Audio {
class AudioManager;
}
namespace Farm {
class AccessoryGenerator;
namespace AnimalCollection {
struct FullyUpgradedNotice;
}
namespace Settings {
class FarmAnimalSettings;
class FarmShopSettings;
}
}
namespace Narrative {
class NarrativeEvent;
}
namespace Triggers {
class TriggerSystem;
}
}

namespace Bramblewick::Farm::UI {

class AccessoryPanel;
class AnimalGestureHandler;
class ChangeNamePanel;
class InteractionPanel;

// What lies around an animal in its close-up: its name, its care, what it wears, and the way back. The zoom controller
// opens and locks it; it asks for the way back by UnlockBtnClicked.
class AnimalPanel : public BaseBehaviour {
public:
    Engine::Event<AnimalView&, Callback<>> UnlockBtnClicked;  // to be called once the camera is back

    // onRename: once, when the name of a new animal has been confirmed.
    virtual void Show(AnimalView& target, Wishes::WishInteractor* interactor, bool buying, Callback<> onRename,
        AnimalPanelState animalPanelState);
    virtual bool Hide();                                  // false: care or growth is under way, and it stays
    virtual void SetLocked(bool locked, float fadeTime);  // true: it is there; false: it goes

    void StartInteraction(bool showAnimation);
    std::string GetCurrentName() const;
    bool CanInteract() const { return owner && !autoFlip && !InteractionWasStarted; }
    AnimalPanelState State() const { return state; }
    AnimalView* Owner() const { return owner.get(); }

    bool InteractionWasStarted = false;

    COMPONENT(AnimalPanel, BaseBehaviour)
protected:
    void OnAwake() override;
    void OnDestroy() override;

private:
    void BindCare();
    void BindGestures();
    void SetState(AnimalPanelState newState);
    void UpdatePanels();
    void UpdateButtons();
    void UpdateName();
    bool IsAnimalFullyUpgraded() const;
    void TryClose();
    void OnBack();
    void LeaveCare();

    void StartRenaming();
    void OnRenameConfirmed();

    void OnInteractionFinished(bool complete);
    void CompleteInteraction();
    void EndEvolution();
    void SetGesturesEnabled(bool enabled);

    void ChangeViewState();
    void ShowAccessories();
    void OnAccessoryChosen();
    void ScheduleUnlockHint();

    void OnTap(Engine::Vec2 place);
    void OnDragStarted();
    void OnDrag(float offset);
    void OnDragEnded();

    Engine::Self<Engine::CanvasGroup> mainCanvasGroup{this};
    Engine::Child<Engine::Button> unlockBtn{this, "UnlockButton"};
    Engine::Child<Engine::Button> changeAccessoryButton{this, "ShowAccessoryButton"};
    Engine::Child<Engine::Button> changeNameButton{this, "ChangeNameButton"};
    Engine::Child<Engine::Button> leaveButton{this, "LeaveButton"};  // in the middle of care
    Engine::Child<Engine::Button> leaveAccessoriesButton{this, "LeaveAccessoriesButton"};
    Engine::Child<AttentionCatcher> unlockAttention{this, "UnlockButton"};
    Engine::Child<AttentionCatcher> accessoryAttention{this, "ShowAccessoryButton"};
    Engine::Child<CanvasGroupHandler> unlockButton{this, "UnlockButton"};
    Engine::Child<CanvasGroupHandler> accessoryButton{this, "ShowAccessoryButton"};
    Engine::Child<CanvasGroupHandler> nameButton{this, "ChangeNameButton"};
    Engine::Child<CanvasGroupHandler> photoButton{this, "PhotoButton"};
    Engine::Child<Engine::Text> nameText{this, "NameText"};
    Engine::Child<Engine::CanvasGroup> unlockButtonAnim{this, "ButtonUnlockAnim"};
    Engine::Child<AnimalGestureHandler> swipeHandler{this};
    Engine::Child<ChangeNamePanel> renamePanel{this};
    Engine::Child<InteractionPanel> interactionPanel{this};
    Engine::Child<AccessoryPanel> accessoryPanel{this};

    Dependency<Triggers::TriggerSystem> triggerSystem{this};
    Dependency<Settings::FarmAnimalSettings> farmAnimalSettings{this};
    Dependency<Wallet> wallet{this};
    Dependency<Audio::AudioManager> audioManager{this};
    Dependency<UiManager> uiManager{this};
    Dependency<ButtonBackController> buttonBack{this};
    Offered<AccessoryGenerator> accessoryGenerator{this};
    Offered<Settings::FarmShopSettings> shopSettings{this, "FarmShop"}, eventShopSettings{this, "AdventureShop"};
    Offered<AnimalCollection::FullyUpgradedNotice> animalCollection{this};
    Offered<Narrative::NarrativeEvent> narrativeEvent{this};
    Reference<EventInterceptionOverlay> eventInterceptionOverlay{this};
    Reference<AccessoryIcons> accessoryIcons{this};

    // ---- of this opening ----
    Engine::Ptr<AnimalView> owner;
    Wishes::WishInteractor* interactor = nullptr;
    AnimalPanelState state{}, openedAs{};
    bool wasFullyUpgraded = false;
    Callback<> onRenameConfirmed;
    bool needMoveCameraToRename = true, movedCamera = false;
    bool playingEvolutionAnimation = false, autoFlip = false, isTurning = false, canBeTapped = true;
    float startAnimalAngle = 0;  // degrees
    Engine::Tween fade;
    Engine::RoutineHandle unlockHint, evolution;
};

}
