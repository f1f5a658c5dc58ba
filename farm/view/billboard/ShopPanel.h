#pragma once
#include "farm/view/billboard/ShopListElement.h"
#include "farm/world/ShopItem.h"
#include "framework/core/Reference.h"
#include "kinds/TriggerVocabulary.h"
#include "ui/elements/SwipeClose.h"

namespace Bramblewick {
class Blackout;
class ButtonBackController;
class EventInterceptionOverlay;
class ListView;
class UISwitcher;
class UiManager;
namespace Audio {
class AudioManager;
}
namespace Triggers {
class TriggerSystem;
}
}
namespace Bramblewick::Farm {
namespace Camera {
class CameraController;
}
class FarmControllerAreaHandler;
class FarmViewBuildingsHandler;
}

namespace Bramblewick::Farm::UI {

// The page of animals, and which of them is being dragged out.
class ShopTab : public BaseBehaviour {
public:
    Engine::Event<> OnDragEnded;
    ListView& List() const { return *listView; }
    void OnElementDragStarted(Shop::ShopItem& item);
    void OnElementDragEnded();
    COMPONENT(ShopTab, BaseBehaviour)
    REFLECT(listView)
private:
    Engine::Link<ListView> listView{this};
    Shop::ShopItem* currentDraggingItem = nullptr;
};

// Slides in from the edge of the screen with what a shop sells. Each shop derives its own.
class BaseShopPanel : public BaseBehaviour, public ClosablePanel {
public:
    Engine::Event<> OnHide, Opened;
    bool ReshowBottomButtons = true;  // off: the next hiding leaves the interface as it is, once

    bool Show();            // false: it is there already, or nothing is for sale
    void Close() override;  // refused while it slides in
    void Hide(bool disablePanel);
    void TryBuy(Shop::ShopItem& item);

    COMPONENT(BaseShopPanel, BaseBehaviour, ClosablePanel)
    REFLECT(animalsTab, blurPanel, shopTransform, switcher, closeButton, vertical, moveDuration, canvasGroup, shownAt,
        hiddenAt)
protected:
    void OnStart() override;

    // ---- what a shop supplies ----
    virtual Shop::BaseShopItemsInfo& ShopItemsInfo() = 0;
    virtual Shop::BaseShopBehaviour& ShopBehaviour() = 0;
    virtual Triggers::TriggerEvents OpenEvent() const = 0;
    virtual void RestoreInterface() {}  // it has gone: what it covered may come back
    virtual void NotifyNotEnoughResource() = 0;

private:
    void Darken(float seconds);  // what lies behind it
    void MovePanel(float to, std::function<void()> onComplete);
    void FillList();
    void NotifyNotEnoughPlace();
    Engine::Vec2 GetPopupPosition(float offset) const;  // on the screen; offset: canvas units above its upper edge

    Engine::Link<ShopTab> animalsTab{this};
    Engine::Link<Blackout> blurPanel{this};
    Engine::Link<Engine::SceneObject> shopTransform{this};  // what slides; switched off while it is hidden
    Engine::Link<UISwitcher> switcher{this};
    Engine::Link<Engine::Button> closeButton{this};
    bool vertical = true;  // or from the side
    float moveDuration = 0.5f;
    float shownAt = 190, hiddenAt = -400;
    Engine::Link<Engine::CanvasGroup> canvasGroup{this};
    Dependency<UiManager> uiManager{this};
    Dependency<ButtonBackController> buttonBack{this};
    Dependency<Triggers::TriggerSystem> triggerSystem{this};
    Dependency<Audio::AudioManager> audioManager{this};
    Dependency<FarmControllerAreaHandler> farmControllerAreas{this, "MyFarm"};
    Reference<Camera::CameraController> cameraController{this};
    Reference<FarmViewBuildingsHandler> farmViewBuildings{this};
    Reference<EventInterceptionOverlay> overlay{this};
    Engine::Tween slide;
    bool isHidden = true, isHiding = false, animationExecuting = false;
};

}
