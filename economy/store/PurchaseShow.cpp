#include "economy/store/PurchaseShow.h"
#include "economy/store/BankSettings.h"
#include "economy/Wallet.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/SceneLoader.h"
#include "framework/core/Tools.h"
#include "ui/FarmViewEvents.h"
#include "ui/rewards/ResourcesIconsOverlay.h"

namespace Bramblewick::Bank {

void PurchaseShow::OnInjected() {
    bank->OnLotGiven.Add(this, [this](BankKey key) { Add(key, settings->AnyLot(key)->realCoins); });
    bank->OnLotBroughtBack.Add(this, [this](BankKey key, int diamonds) { Add(key, diamonds); });
    core->onSceneLoaded.Add(this, [this] { ShowAtHome(); });
}

void PurchaseShow::Add(BankKey key, int diamonds) {
    if (diamonds)
        Add({{ItemType::Coin, diamonds}});
    if (auto* lot = settings->AnyLot(key))
        Add(lot->additionalItems);
}

void PurchaseShow::Add(const std::vector<RewardItem>& items) {
    for (auto& item : items) {
        auto known = std::ranges::find(unseen, item.Type, &RewardItem::Type);
        if (known == unseen.end())
            unseen.push_back(item);
        else
            known->Count += item.Count;
    }
    core->nextUpdate.Add(this, [this] {  // once it is saved
        sceneLoader->IsAnySceneLoadingRightNow() ? ShowAtHome() : Show({});
    });
}

void PurchaseShow::ShowAtHome() {
    if (unseen.empty() || !Tools::IsFarmScene(world().scenes.ActiveScene()) || !queue)
        return;
    queue->AddEvent(std::make_unique<Farm::WaitingEvent>(
        Callback<Callback<>>{this, [this](Callback<> done) { Show(std::move(done)); }}, Farm::ShowOrder::Reward));
}

void PurchaseShow::Show(Callback<> onComplete) {
    if (unseen.empty())
        return onComplete();
    Callback<> arrived{this, [this, onComplete] {
                           wallet->UpdateDiamondsUI();
                           onComplete();
                       }};
    if (overlay)
        overlay->ShowRewardsFromBank(std::exchange(unseen, {}), std::move(arrived));
    else
        arrived();
}

}
