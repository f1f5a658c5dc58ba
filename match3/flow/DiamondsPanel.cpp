#include "match3/flow/DiamondsPanel.h"
#include "economy/Wallet.h"
#include "engine/scene/SceneManager.h"
#include "ui/DialogManager.h"
#include "ui/rewards/FlyingInterfaceItemObject.h"
#include "ui/rewards/IObjectRewardProvider.h"

namespace Bramblewick::Match3 {

using namespace Engine;

void DiamondsPanel::OnEnable() {
    BaseBehaviour::OnEnable();
    plate->SetActive(!world().scenes.FindWithTag("CoinsPanel"));
    Refresh();
}

void DiamondsPanel::Refresh() { number->SetText(std::to_string(wallet->Diamonds())); }

void DiamondsPanel::Pay(int count, SceneObject& target, Callback<> onPaid) {
    StartRoutine(FlyCoins(count, &target, std::move(onPaid)));
}

Routine DiamondsPanel::FlyCoins(int count, Ptr<SceneObject> target, Callback<> onPaid) {
    overlap->Show();
    if (auto* counter = world().scenes.FindWithTag("CoinsPanel"))
        coin->object().SetWorldPosition(counter->WorldPosition());
    Callback<> arrived{this, [this, onPaid = std::move(onPaid)] {
                           overlap->Hide();
                           onPaid();
                       }};
    for (int i = 1; i <= count; ++i) {
        bool last = i == count;
        if (last)
            Refresh();
        objectRewardProvider->TryFlyObject(
            *coin, ItemType::Coin, target.get(), {.onComplete = last ? arrived : Callback<>()});
        co_await RealSeconds{0.15f};
    }
}

}
