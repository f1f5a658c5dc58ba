#pragma once
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Offered.h"
#include "framework/core/Reference.h"

namespace Bramblewick {
struct Wallet;
namespace Inventories {
class ResourceInventoryController;
}

// Offered as "FriendFarm" by whoever lets players visit their friends.
struct FriendFarmStateReporter {
    virtual bool IsAnimalsHungry() const = 0;

protected:
    ~FriendFarmStateReporter() = default;
};
struct FarmControllerNameHandler {
    virtual std::string Name() const = 0;

protected:
    ~FarmControllerNameHandler() = default;
};
}

namespace Bramblewick::UI {

// What lies over a friend's farm: the player's own stars and diamonds, whose farm it is, food for hungry animals, and
// the way back.
class FriendFarmPanel : public BaseBehaviour {
public:
    Engine::Event<> FeedBtnClicked, ExitBtnClicked;

    void Show();
    void UpdateFeedBtnState();
    void SetFeedBtnState(bool shown) { feedBtnObject->SetActive(shown); }
    void HandleFeedBtnClick() { FeedBtnClicked(); }
    void HandleExitBtnClick() { ExitBtnClicked(); }
    COMPONENT(FriendFarmPanel, BaseBehaviour)
    REFLECT(feedBtnObject, exitButton, moneyText, diamondsText, farmNameText, farmLevelText)
protected:
    void OnAwake() override;

private:
    Engine::Routine Refresh();
    Engine::Link<Engine::SceneObject> feedBtnObject{this};
    Engine::Link<Engine::Button> exitButton{this};
    Engine::Link<Engine::Text> moneyText{this}, diamondsText{this}, farmNameText{this}, farmLevelText{this};
    Offered<FriendFarmStateReporter> state{this, "FriendFarm"};
    Offered<FarmControllerNameHandler> farmName{this, "FriendFarm"};
    Dependency<Wallet> wallet{this};
    Dependency<Inventories::ResourceInventoryController> goods{this};
    Engine::RoutineHandle refreshing;
};

}
