#include "events/adventure/ui/AdventureHud.h"
#include "economy/Wallet.h"
#include "events/adventure/ui/AdventureShopPanel.h"
#include "events/EventsController.h"
#include "events/TimeLeft.h"
#include "ui/rewards/FlyingInterfaceItemObject.h"
#include "ui/rewards/IObjectRewardProvider.h"

namespace Bramblewick::Events {

void AdventureCanvas::Fade(float alpha, float seconds) {
    fade.Kill();
    group->interactable = group->blocksRaycasts = false;
    fade = Engine::Tween::To(group.get(), group->alpha, alpha, seconds).OnComplete(this, [this, alpha] {
        group->interactable = group->blocksRaycasts = alpha > 0;
    });
}

void AdventureCurrencyPanel::OnStart() {
    toldDiamonds = wallet->Diamonds();
    wallet->OnCoinsChanged.Add(this, [this](int count) { toldDiamonds = count; });
}

void AdventureCurrencyPanel::OnUpdate() {
    if (diamondsIndicator)
        diamondsIndicator->SetText(std::to_string(std::max(toldDiamonds - comingDiamonds, 0)));
    buttonsIndicator->SetText(
        std::to_string(std::max(goods->Get(Wishes::Resource::SnowAdventureButton) - comingButtons, 0)));
}

void AdventureCurrencyPanel::Await(int diamonds, int buttons) {
    comingDiamonds += diamonds;
    comingButtons += buttons;
}

void AdventureCurrencyPanel::BringDiamonds() {
    constexpr int most = 5;  // pictures for any sum
    const int sum = comingDiamonds, count = std::min(sum, most);
    for (int i = 1; i <= count; ++i) {
        auto* flying = flights->CreateFlyingObject(*diamond);
        flying->object().SetWorldPosition(object().WorldPosition());
        Callback<> arrived{this, [this, share = sum * i / count - sum * (i - 1) / count] { comingDiamonds -= share; }};
        flights->TryFlyObject(*flying, diamond->object(), {true, arrived, 0.12f * float(i)});
    }
}

void AdventureTimerPanel::OnStart() {
    events->OnEventsUpdated.Add(
        this, [this] { object().SetActive(bool(events->GetCurrentEventTimer(EventName::Adventure))); });
}

void AdventureTimerPanel::OnUpdate() {
    indicator->SetText(TimeToEnd(world(), events->GetCurrentEventTimer(EventName::Adventure)));
}

void AdventureShopButton::OnStart() {
    button->onClick.Add(this, [this] { shopPanel->Show(); });
}

}
