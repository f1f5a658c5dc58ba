#include "economy/store/AndroidPurchaseController.h"
#include "economy/store/BankButton.h"
#include "economy/store/BankController.h"
#include "economy/store/BankWindow.h"
#include "economy/store/OfferController.h"
#include "economy/store/OfferWindow.h"
#include "economy/store/PiggyBankButton.h"
#include "economy/store/PiggyBankController.h"
#include "economy/store/PiggyBankMatchPanel.h"
#include "economy/store/PiggyBankWindow.h"
#include "economy/store/ProductSettings.h"
#include "economy/store/PurchaseShow.h"

namespace Bramblewick {

void StoreModule(Injectables& module) {
    module.Component<BankItem, BankWindow, BankButton>();
    module.SingletonAsset<Bank::BankSettings>("GameDesign/BankSettings", "farm/base_db");
    module.SingletonAsset<Bank::ProductSettings, Bank::ProductInformation>("ProductSettings");
    module.Singleton<Publisher::AndroidPurchaseController, Common::Purchase, GameStart::Purchases>();
    module.Singleton<Bank::BankController, Bank::BankController, Bank::BankWindowHandler, Bank::BankPurchaseHandler,
        Bank::BankActivityHandler, Bank::IAPActivity>();
    module.Singleton<Bank::PurchaseShow>();

    module.Component<PiggyBank::PiggyBankButton, PiggyBank::PiggyBankMatchPanel, PiggyBank::PiggyBankWindow>();
    module.SingletonAsset<PiggyBank::PiggyBankSettings>("GameDesign/PiggyBankSettings", "farm/base_db");
    module.Singleton<PiggyBank::PiggyBankController, PiggyBank::PiggyBankController, PiggyBank::PiggyBankButtonInfo,
        PiggyBank::PiggyBankMatchPanelInfo, PiggyBank::PiggyBankMatchWindowInfo, PiggyBank::PiggyBankCheater,
        LevelSavings>();

    module.Component<Offers::OfferButton, Offers::OfferLot, Offers::OfferWindow>();
    module.SingletonAsset<Offers::OffersSettings>("GameDesign/OffersSettings", "farm/base_db");
    module.Singleton<Offers::OfferController, Offers::OfferInfo>();
}

}
