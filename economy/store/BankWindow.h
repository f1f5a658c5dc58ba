#pragma once
#include "economy/BankHandlers.h"
#include "economy/store/Purchase.h"
#include "ui/WindowBehaviour.h"
#include <map>

namespace Bramblewick {

class BankWindow : public WindowBehaviour {
public:
    struct Data {
        std::map<Bank::BankKey, Common::ProductInfo> prices;  // what can be bought
        int currentPrice = 0;                                 // that the player wants to pay; 0: none in particular
        int userCoinsCount = 0;
        std::string storeName;  // shown, so that nobody takes the test shop for a real one
        Callback<Bank::BankKey, const Callback<bool>&> onBankItemClicked;  // done: with the outcome
        Callback<bool> onComplete;                                         // the window has closed
    };
    COMPONENT(BankWindow, WindowBehaviour)
};

}
