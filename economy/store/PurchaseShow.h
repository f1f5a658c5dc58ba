#pragma once
#include "economy/BankHandlers.h"
#include "framework/core/Core.h"
#include "framework/core/Reference.h"
#include "services/Rewards.h"

namespace Bramblewick {

class ResourcesIconsOverlay;
struct Wallet;
namespace Farm {
class FarmViewEventQueue;
}
namespace SceneLoading {
class SceneLoader;
}

namespace Bank {

class BankSettings;

// Shows the player what he has bought. He has it already; what comes while a scene does, such as a purchase of an
// earlier run, he sees at home.
class PurchaseShow : public Object {
public:
    void OnInjected() override;
    void Add(const std::vector<RewardItem>& items);  // to what is shown next

private:
    void Add(BankKey key, int diamonds);
    void ShowAtHome();
    void Show(Callback<> onComplete);

    Dependency<Core> core{this};
    Dependency<BankPurchaseHandler> bank{this};
    Dependency<BankSettings> settings{this};
    Dependency<Wallet> wallet{this};
    Dependency<SceneLoading::SceneLoader> sceneLoader{this};
    Reference<ResourcesIconsOverlay> overlay{this};
    Reference<Farm::FarmViewEventQueue> queue{this};
    std::vector<RewardItem> unseen;
};

}
}
