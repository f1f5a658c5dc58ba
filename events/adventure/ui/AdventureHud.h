#pragma once
#include "economy/ResourceInventoryController.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Bramblewick {
class FlyingInterfaceItemObject;
class IObjectRewardProvider;
struct Wallet;
}

// What lies over the adventure's map: the template events/AdventureHud.
namespace Bramblewick::Events {

class EventsController;
class ShopPanel;

// On the canvas. All that steps aside for a flight of the camera lies below its first canvas group.
class AdventureCanvas : public BaseBehaviour {
public:
    void Hide(float seconds) { Fade(0, seconds); }  // it takes no touches from now on
    void Show(float seconds) { Fade(1, seconds); }  // it takes them once it is seen
    COMPONENT(AdventureCanvas, BaseBehaviour)
private:
    void Fade(float alpha, float seconds);
    Engine::Child<Engine::CanvasGroup> group{this};
    Engine::Tween fade;
};

// Marks where lessons find what they point at: a TutorialObjectContainer stands beside it.
class AdventurePanel : public BaseBehaviour {
public:
    COMPONENT(AdventurePanel, BaseBehaviour)
};

class AdventureCurrencyPanel : public BaseBehaviour {
public:
    // What is credited and hasn't been seen arriving isn't counted yet.
    void Await(int diamonds, int buttons);
    void BringDiamonds();  // from the middle, where the puppies cheer
    void CountButtons() { comingButtons = 0; }
    COMPONENT(AdventureCurrencyPanel, BaseBehaviour)
    REFLECT(diamondsIndicator, buttonsIndicator, diamond)
protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    Engine::Link<Engine::Text> diamondsIndicator{this}, buttonsIndicator{this};  // the first may be absent
    Engine::Link<FlyingInterfaceItemObject> diamond{this};                       // as that
    int toldDiamonds = 0, comingDiamonds = 0, comingButtons = 0;
    Engine::Dependency<IObjectRewardProvider> flights{this};
    Engine::Dependency<Wallet> wallet{this};
    Engine::Dependency<ResourceInventoryController> goods{this};
};

// How long the adventure still runs.
class AdventureTimerPanel : public BaseBehaviour {
public:
    COMPONENT(AdventureTimerPanel, BaseBehaviour)
protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    Engine::Child<Engine::Text> indicator{this};
    Engine::Dependency<EventsController> events{this};
};

// Opens the adventure's shop.
class AdventureShopButton : public BaseBehaviour {
public:
    bool Visible() const { return canvasGroup->blocksRaycasts; }  // it takes touches; it looks the same without
    void SetVisible(bool visible) { canvasGroup->blocksRaycasts = visible; }
    COMPONENT(AdventureShopButton, BaseBehaviour)
protected:
    void OnStart() override;

private:
    Engine::Self<Engine::CanvasGroup> canvasGroup{this};
    Engine::Child<Engine::Button> button{this};
    Reference<ShopPanel> shopPanel{this};
};

}
