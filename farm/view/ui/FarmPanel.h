#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Bramblewick {
class ButtonBackController;
class FlyingInterfaceItemObject;
class IObjectRewardProvider;
struct UiElement;
struct Wallet;
class UiManager;
namespace Inventories {
class ResourceInventoryController;
}
namespace Match3 {
class Match3LivesController;
}
}

namespace Bramblewick::Farm::UI {

class PlayMatch3Button;

// What always lies over the home scene: stars, diamonds, lives with their clock, and the play button.
class FarmPanel : public BaseBehaviour {
public:
    Engine::Event<> CoinBtnClicked, DiamondBtnClicked;  // the counters of stars and diamonds
    void Init();                                        // the scene has come: from now on the lives are shown

    // Three independent ways of being out of the way. Locked: while the player looks at one animal. Hidden: for a
    // photograph or a talk of the dogs. Not interactable: for a moment, with nothing to see.
    void SetLocked(bool locked);
    void SetHidden(bool hidden);
    void SetInteractable(bool state);
    void SetEnableEditMode(bool isEnable);
    bool IsUnlocked() const { return editModeDisableGroup->interactable; }
    bool IsInteractable() const { return canvasGroup->interactable; }
    PlayMatch3Button& Match3Button() const { return *match3Button; }

    void SetPanelCoinsLocked(bool locked) { openBankButton->interactable = !locked; }  // lessons lead past the bank
    UiElement* Match3ButtonElement() const;  // the play button as what fades in and out

    void UpdateCurrencyResource(int amount);  // the number of stars that is shown
    void UpdateCoins(int amount);             // of diamonds
    // Counts on from what is shown, before the flying reward has really been credited.
    void MockMoneyChange(int amount) { ShowStars(lastMoney + amount); }
    void MockDiamondsChange(int amount) { ShowDiamonds(lastDiamonds + amount); }
    void BringDiamonds();  // those that are credited and not yet counted fly from the middle to their counter
    void UpdateData();

    COMPONENT(FarmPanel, BaseBehaviour)
    REFLECT(openBankButton, editModeDisableGroup, moneyText, diamondText, livesText, livesTimerText, infinityHearts,
        livesPlusObj, lifeButton, starsButton, match3Button, diamond)
protected:
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    void ShowStars(int count);
    void ShowDiamonds(int count);
    void ShowLives();

    Engine::Self<Engine::CanvasGroup> canvasGroup{this};
    Engine::Link<Engine::CanvasGroup> editModeDisableGroup{this};
    Engine::Link<Engine::Text> moneyText{this}, diamondText{this}, livesText{this}, livesTimerText{this};
    Engine::Link<Engine::SceneObject> infinityHearts{this}, livesPlusObj{this};
    Engine::Link<Engine::Button> openBankButton{this}, lifeButton{this}, starsButton{this};
    Engine::Link<PlayMatch3Button> match3Button{this};
    Engine::Link<FlyingInterfaceItemObject> diamond{this};
    Dependency<IObjectRewardProvider> flights{this};
    Dependency<Match3::Match3LivesController> lives{this};
    Dependency<Wallet> wallet{this};
    Dependency<Inventories::ResourceInventoryController> resourceInventory{this};
    Dependency<UiManager> uiManager{this};
    Dependency<ButtonBackController> buttonBackController{this};
    Engine::Tween fade, lockFade;
    bool initialized = false, isItEditMode = false;
    int lastMoney = -1, lastDiamonds = -1;
};

}
