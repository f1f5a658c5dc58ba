#include "economy/store/PiggyBankWindow.h"
#include "economy/Wallet.h"
#include "framework/core/Tools.h"
#include "text/Strings.h"
#include "ui/rewards/FlyingInterfaceItemObject.h"
#include "ui/rewards/IObjectRewardProvider.h"

namespace Bramblewick::PiggyBank {

using namespace Engine;

void PiggyBankWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    auto* given = std::any_cast<Data>(&data);
    if (!given)
        return Corrupted();
    info = *given;
    auto& strings = Strings::Of(world());
    progressText->SetText(std::to_string(piggyBank->CoinsCurrent()));
    buyButtonText->SetText(info.price.empty() ? strings.Get("piggy_bank_window_buy")
                                              : strings.Get("piggy_bank_window_buy_with_price", info.price));
    opensText->SetText(info.Buy ? "" : strings.Get("piggy_bank_window_opens_at", info.opensAt, piggyBank->CoinsMax()));
    coinPanelTransform->SetActive(false);
    coinRewardTemplate->object().SetActive(false);

    buyButton->interactable = true;
    const char* look = info.Buy ? "ui/button_berry" : "ui/button_off";
    buyButton->GetComponent<Image>()->sprite = buyButton->normalSprite = look;
    buyButtonText->style.outlineColor = Color::Parse(info.Buy ? "#A5164C" : "#8C4A24");
    buyButton->pressedSprite = info.Buy ? "ui/button_berry_pressed" : "ui/button_off";
    buyButton->onClick.Remove(this);
    buyButton->onClick.Add(this, [this] { OnBuyClicked(); });
    aboutButton->onClick.Remove(this);
    aboutButton->onClick.Add(this, [this] { info.ShowAbout(); });

    piggyBank->OnUpdated.Remove(this);
    piggyBank->OnUpdated.Add(this, [this] { Cancel(); });  // it has changed under the player's eyes
    piggyBank->OnBought.Remove(this);
    piggyBank->OnBought.Add(this, [this] { PayOut(); });
    timerObject->SetActive(bool(piggyBank->ResetTimer()));
}

void PiggyBankWindow::UpdateMe() {
    if (auto timer = piggyBank->ResetTimer())
        timerText->SetText(Tools::GetTimeString(Strings::Of(world()), timer->RemainingTimeSpan()));
}

void PiggyBankWindow::Close(const Callback<>& onClose) {
    piggyBank->OnUpdated.Remove(this);
    piggyBank->OnBought.Remove(this);
    popup->Hide();
    WindowBehaviour::Close(onClose);
}

void PiggyBankWindow::OnBuyClicked() {
    if (!info.Buy)
        return ShowHint();
    buyButton->interactable = false;
    info.Buy({this, [this] { buyButton->interactable = true; }});
}

void PiggyBankWindow::ShowHint() {
    popup->CreateBuilder()
        .SetText(Strings::Of(world()).Get("piggy_bank_window_not_filled_enough"))
        .SetLifetime(5)
        .Show();
}

// The diamonds are on their way to the wallet, which still shows what it held before.
void PiggyBankWindow::PayOut() {
    piggyBank->OnUpdated.Remove(this);
    coinPanelText->SetText(std::to_string(wallet->Diamonds()));
    coinPanelTransform->SetActive(true);
    coinRewardTemplate->object().SetActive(true);
    flights->TryFlyObject(*coinRewardTemplate, *coinPanelTransform,
        {.onComplete = {this, [this] {
                            coinPanelText->SetText(std::to_string(wallet->Diamonds()));
                            Submit();
                        }}});
    coinRewardTemplate->object().SetActive(false);
}

std::any PiggyBankWindow::ExampleData() const {
    return Data{.price = Strings::Of(world()).Euros("1.99"), .opensAt = 600};
}

}
