#pragma once
#include "engine/base/Event.h"
#include "engine/base/Reflect.h"
#include "framework/core/Callback.h"
#include "framework/core/Names.h"
#include <optional>

// The bank's doors for the rest of the game.
namespace Bramblewick::Bank {

// What is sold for real money. The names are stored and must not change.
enum class BankKey : std::int32_t {
    Diamond_1 = 0,
    Diamond_2 = 1,
    Diamond_3 = 2,
    Diamond_4 = 3,
    Diamond_5 = 4,
    Diamond_6 = 5,
    LifeMax_1 = 6,
    LifeMax_2 = 7,
    PremiumCoin_1 = 8,
    PremiumCoin_2 = 9,
    PremiumCoin_3 = 10,
    PremiumCoin_4 = 11,
    PremiumCoin_5 = 12,
    PremiumCoin_6 = 13,
    PiggyBank = 100
};
ENUM(BankKey, Diamond_1, Diamond_2, Diamond_3, Diamond_4, Diamond_5, Diamond_6, LifeMax_1, LifeMax_2, PremiumCoin_1,
    PremiumCoin_2, PremiumCoin_3, PremiumCoin_4, PremiumCoin_5, PremiumCoin_6, PiggyBank)

struct BankWindowHandler {
    // price: the diamonds that the player wants to spend; 0: none in particular.
    // onComplete: when the window has closed, with whether there are enough for it now.
    virtual void ShowMiniBankWindow(int price, Callback<bool> onComplete) = 0;

protected:
    ~BankWindowHandler() = default;
};

struct BankPurchaseHandler {
    // Before the purchase is saved, so that who gives more for a lot of his does it in the same write.
    Event<BankKey> OnLotGiven;
    Event<BankKey, int> OnLotBroughtBack;  // bought in a save that has gone, with so many diamonds: given again
    virtual void RequestToBuy(BankKey key, Callback<bool> onComplete) = 0;
    // The same from a window: another one stands over it until the store has answered. Without a connection it says so,
    // and onComplete isn't called.
    virtual void BuyAndWait(BankKey key, Callback<bool> onComplete) = 0;
    virtual std::optional<std::string> GetPrice(BankKey key) const = 0;  // nothing when it isn't for sale

protected:
    ~BankPurchaseHandler() = default;
};

// How often the player pays, by the last two purchases.
enum class Activity : std::int32_t { NoPayments, SinglePayment, RarePayments, InfrequentPayments, FrequentPayments };
ENUM(Activity, NoPayments, SinglePayment, RarePayments, InfrequentPayments, FrequentPayments)

struct BankActivityHandler {
    Event<Activity, Activity> OnActivityChanged;  // from, to
    virtual Activity MyActivity() const = 0;

protected:
    ~BankActivityHandler() = default;
};

// Whether something was bought since the flag was last cleared.
struct IAPActivity {
    virtual bool IsActive() const = 0;
    virtual void Inactive() = 0;

protected:
    ~IAPActivity() = default;
};

}
