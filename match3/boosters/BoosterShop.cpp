#include "match3/boosters/BoosterShop.h"
#include "economy/Wallet.h"
#include "match3/boosters/BoosterInventory.h"
#include "match3/boosters/BoosterPackBuyWindow.h"
#include "services/AnalyticsVocabulary.h"
#include "ui/UiManager.h"

namespace Bramblewick::Match3 {

void BoosterShop::BuyBoosterPack(BoosterPackType type, Callback<bool> onComplete) {
    auto& pack = settings->GetBoosterPack(type);
    if (!wallet->IsSpendCoins(pack.price)) {
        bool hadSome = inventory->HasBooster(pack.booster.type);
        return wallet->ShowMiniBank(pack.price, {this, [=, this](bool bought) {
                                                     // What was bought may have brought them: then he asks anew.
                                                     if (bought && inventory->HasBooster(pack.booster.type) == hadSome)
                                                         BuyBoosterPack(type, onComplete);
                                                     else
                                                         onComplete(false);
                                                 }});
    }
    wallet->SpendDiamonds(pack.price, Locations::BoosterShop,
        {this,
            [this, &pack, onComplete](bool spent) {
                if (spent)
                    inventory->AddBooster(pack.booster.type, pack.booster.count, Locations::BoosterShop);
                onComplete(spent);
            }},
        true);
}

void BoosterShop::ShowBoosterPackBuyWindow(BoosterPackType type, Callback<> onBought) {
    BoosterPackBuyWindow::Data data{.Pack = settings->GetBoosterPack(type)};
    data.OnBuy = {this, [this, type, onBought](const Callback<bool>& done) {
                      BuyBoosterPack(type, {this, [onBought, done](bool bought) {
                                                if (bought)
                                                    onBought();
                                                done(bought);
                                            }});
                  }};
    uiManager->ShowDialogWindow(
        "BoosterPackBuyWindow", {.Data = std::move(data), .CloseOnClick = true}, TargetDialog::CURRENT);
}

}
