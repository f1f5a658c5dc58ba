#pragma once
#include "economy/store/PiggyBankInfo.h"
#include "engine/ui/Widgets.h"
#include "ui/Bubble.h"
#include "ui/SellingWindow.h"

namespace Bramblewick {

struct Wallet;
class FlyingInterfaceItemObject;
class IObjectRewardProvider;

namespace PiggyBank {

// Shows what has been saved, and opens the piggy bank.
class PiggyBankWindow : public SellingWindow {
public:
    struct Data {
        Callback<Callback<>> Buy = {};  // and whom to tell when that has ended; none: it can't be opened yet
        Callback<> ShowAbout = {};
        std::string price = {};
        int opensAt = 0;  // so many diamonds
    };
    void Initialize(const std::any& data) override;
    void UpdateMe() override;
    void Close(const Callback<>& onClose) override;
    std::any ExampleData() const override;

    COMPONENT(PiggyBankWindow, SellingWindow)
    REFLECT(progressText, opensText, timerText, timerObject, aboutButton, buyButton, buyButtonText, coinRewardTemplate,
        coinPanelTransform, coinPanelText, popup)

private:
    Engine::Button* PriceButton() const override { return buyButton.get(); }
    void OnBuyClicked();
    void ShowHint();
    void PayOut();

    Engine::Dependency<PiggyBankMatchWindowInfo> piggyBank{this};
    Engine::Dependency<Wallet> wallet{this};
    Engine::Dependency<IObjectRewardProvider> flights{this};

    Engine::Link<Engine::Text> progressText{this}, opensText{this}, timerText{this}, buyButtonText{this},
        coinPanelText{this};
    Engine::Link<Engine::SceneObject> timerObject{this}, coinPanelTransform{this};
    Engine::Link<Engine::Button> aboutButton{this}, buyButton{this};
    Engine::Link<FlyingInterfaceItemObject> coinRewardTemplate{this};
    Engine::Link<ScreenSpaceInterfaceDialog> popup{this};
    Data info;
};

}
}
