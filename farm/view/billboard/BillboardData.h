#pragma once
#include "engine/assets/Sprite.h"
#include "framework/core/Callback.h"
#include "services/Rewards.h"

namespace Bramblewick {
class FlyingInterfaceItemObject;
}

// One look at the task board.
namespace Bramblewick::Farm::Billboard {

enum class BillboardWindowState {
    UnlockArea,           // a single task: to open the next land
    Progress,             // what is left to do on the newest land
    CompleteReward,       // all of it is done; its gift waits
    UnlockAreaCompleted,  // the land has been opened since the last look
};
enum class BillboardWindowItemState { Buy, Upgrade, Complete };

struct DataElement {                       // a task
    Callback<> GoOver = {};                // carries it out; its price is paid there
    std::function<bool()> CanGoOver = {};  // nothing but stars could be missing
    BillboardWindowItemState State = BillboardWindowItemState::Complete;
    int CurrentLevel = 0, MaxLevel = 0;
    Engine::SpriteRef Icon = {};
    int Price = 0;          // stars
    std::string Text = {};  // a key
};

struct StateArea {
    std::vector<DataElement> Elements = {};
    std::string NameArea = {};  // a key
    std::vector<RewardItem> Rewards = {};
    BillboardWindowState State{};
    int CurrentCountStarsOnZone = 0, MaxCountStarsOnZone = 0;  // spent on this land's tasks, and what all of them cost
    Callback<FlyingInterfaceItemObject*> CollectReward = {};   // the gift that flies away; none: nothing waits
};

struct BillboardData {  // what the window is opened with
    StateArea LastStateArea, CurrentStateArea;
    Callback<int> ExecuteCheckPossibleActionInBillboard;  // the board's mark, with so many stars
};

}
