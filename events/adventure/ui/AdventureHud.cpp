#include "events/adventure/ui/AdventureHud.h"
#include "economy/Wallet.h"
#include "events/adventure/ui/AdventureShopPanel.h"
#include "events/EventsController.h"
#include "events/TimeLeft.h"

namespace Bramblewick::Events {

void AdventureCanvas::Fade(float alpha, float seconds) {
    fade.Kill();
    group->interactable = group->blocksRaycasts = false;
    fade = Engine::Tween::To(group.get(), group->alpha, alpha, seconds).OnComplete(this, [this, alpha] {
        group->interactable = group->blocksRaycasts = alpha > 0;
    });
}

void AdventureCurrencyPanel::OnUpdate() {
    if (diamondsIndicator)
        diamondsIndicator->SetText(std::to_string(wallet->Diamonds()));
    buttonsIndicator->SetText(std::to_string(goods->Get(Wishes::Resource::SnowAdventureButton)));
}

void AdventureTimerPanel::OnUpdate() {
    indicator->SetText(TimeLeft(world(), events->GetCurrentEventTimer(EventName::Adventure)));
}

void AdventureShopButton::OnStart() {
    button->onClick.Add(this, [this] { shopPanel->Show(); });
}

}
