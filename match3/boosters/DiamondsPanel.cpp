#include "match3/boosters/DiamondsPanel.h"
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
    Refresh();
    overlap->Show();
    if (auto* counter = world().scenes.FindWithTag("CoinsPanel"))
        coin->object().SetWorldPosition(counter->FindChild("Icon")->WorldPosition());
    for (int i = 1; i <= count; ++i) {
        RewardFlight flight{.timeDeferred = 0.15f * float(i - 1), .chimes = false};
        if (i == count)
            flight.onComplete = {this, [this, onPaid] {
                                     overlap->Hide();
                                     onPaid();
                                 }};
        objectRewardProvider->TryFlyObject(*coin, ItemType::Coin, &target, flight);
    }
}

}
