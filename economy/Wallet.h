#pragma once
#include "engine/base/Event.h"
#include "framework/core/Callback.h"
#include "framework/core/Names.h"

namespace Bramblewick {

// The player's diamonds. location: where he gets or spends them, for the reports (AnalyticsVocabulary.h).
// updateUI: false leaves the shown number as it is until UpdateDiamondsUI, when a flying reward has arrived.
struct Wallet {
    Event<int> OnCoinsChanged;  // the new balance, to be shown

    virtual int Diamonds() const = 0;
    virtual bool IsSpendCoins(int amount) const = 0;  // whether there are so many
    // transactionId: of a purchase for real money, else empty.
    virtual void AddCoins(int amount, const std::string& location, const std::string& transactionId, bool updateUI) = 0;

    // Spends them now and answers true. With too few it opens the bank, answers false, and spends once enough
    // are bought: so what was paid for is given in onComplete, never after the call.
    virtual bool SpendDiamonds(int amount, const std::string& location, Callback<bool> onComplete, bool updateUI) = 0;
    // The same, but after the bank the player has to ask again, and onComplete isn't called.
    virtual bool SpendDiamondsIfNotShowBank(
        int amount, const std::string& location, Callback<bool> onComplete, bool updateUI) = 0;
    virtual void ShowMiniBank(int price, Callback<bool> onComplete) = 0;
    virtual void UpdateDiamondsUI() = 0;

protected:
    ~Wallet() = default;
};

}
