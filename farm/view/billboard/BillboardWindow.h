#pragma once
#include "economy/ResourceInventoryController.h"
#include "farm/view/billboard/BillboardWindowItem.h"
#include "farm/view/billboard/BillBoardWindowReward.h"
#include "framework/core/Reference.h"
#include "ui/WindowBehaviour.h"

namespace Bramblewick {
class EventInterceptionOverlay;
namespace Audio {
class AudioManager;
}
namespace Triggers {
class TriggerSystem;
}
}
namespace Bramblewick::Farm::UI {
class FarmPanel;
}

namespace Bramblewick::Farm::Billboard {

// The task board. First it shows what has changed since the last look, then the player may pay for one task; that one
// is carried out when the window has gone.
class BillboardWindow : public WindowBehaviour {
public:
    using Data = BillboardData;
    void Initialize(const std::any& data) override;
    void Showed() override;
    void Hide(const Callback<>& onHide) override;
    void Close(const Callback<>& onClose) override;
    void Closed() override;
    void Escape() override;
    std::any ExampleData() const override;
    // The row of the first open task whose words' key begins so; nullptr: there is none.
    Engine::SceneObject* TaskOf(const std::string& key) const;
    bool IsCovered() const { return cover->ActiveSelf(); }  // changes are shown, or stars fly: no touch counts

    COMPONENT(BillboardWindow, WindowBehaviour)
    REFLECT(board, contentZone, items, unlockItem, textHeader, countStarsText, reward, flyingObject, cover)
protected:
    void OnDisable() override;

private:
    static constexpr float TIME_CHECK_ICON_ANIMATION = 0.3f;

    void ShowUnlockElement();
    void ShowElements(const Data& data);
    void SetCountStars(int count);
    void TakeFingers();
    void LetGo();  // they work again

    // ---- paying ----
    void ExecuteItemAction(const DataElement& task, Engine::SceneObject& payButton, Callback<> onEnd);
    void ExecuteActionOnClose(Callback<> onEnd);
    Engine::Routine ExecuteAnimationSpendStars(int price, Engine::SceneObject& payButton, Callback<> onEnd);

    // ---- what has changed ----
    Engine::Routine ExecuteItemAnimations(BillboardWindowItem& item);
    Engine::Routine ExecuteUnlockItemAnimations();
    Engine::Routine ExecuteItemEndAnimations();
    void ShowAnimationCompletedZone();
    void EndAnimations();

    void FitBoard(std::size_t rows);  // it is as high as its tasks need

    Engine::Link<Engine::SceneObject> board{this}, contentZone{this};
    std::vector<Engine::Link<BillboardWindowItem>> items;
    Engine::Link<BillboardWindowItem> unlockItem{this};
    Engine::Link<TextInitializer> textHeader{this};
    Engine::Link<Engine::Text> countStarsText{this};
    Engine::Link<BillBoardWindowReward> reward{this};
    Engine::Link<FlyingInterfaceItemObject> flyingObject{this};  // a star
    Engine::Link<Engine::SceneObject> cover{this};               // the overlay lies below all windows
    Dependency<Triggers::TriggerSystem> triggerSystem{this};
    Dependency<ResourceInventoryController> resourceInventory{this};
    Dependency<IObjectRewardProvider> objectRewardProvider{this};
    Dependency<Audio::AudioManager> audioManager{this};
    Reference<UI::FarmPanel> farmPanel{this};
    Reference<EventInterceptionOverlay> overlay{this};

    Data info;
    std::function<Engine::Routine()> actionChangedItem;  // none: nothing has changed
    Callback<> taskOnClose;
    bool waitingForClick = false;
};

}
