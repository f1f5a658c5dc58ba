#pragma once
#include "economy/store/BankSettings.h"

namespace Bramblewick::Bank {

// The register of all that the player has paid for, oldest first.
struct BankControllerState {
    struct PurchaseInfo {
        BankKey Key{};
        std::int64_t Timestamp = 0;  // seconds since 1970, by the server's clock
        BankSettings::ItemSize Size{};
        std::optional<std::int32_t> Diamonds = {};  // that it brought; absent: those of its lot
        REFLECT(Key, Timestamp, Size, Diamonds)
        OPTIONAL(Diamonds)
    };
    std::vector<PurchaseInfo> purchases;
    std::optional<std::vector<PurchaseInfo>> owed;  // of those: what they bring is still to be given to this save
    REFLECT(purchases, owed)
    OPTIONAL(owed)

    void RegisterPurchase(BankKey key, std::int64_t timestamp, BankSettings::ItemSize size);
    // What another save of the player has paid for and this one doesn't know. A lot that is sold once was only told
    // twice by the store, if both have it.
    bool TakeOver(const BankControllerState& other, const std::function<bool(BankKey)>& isSoldOnce);
    bool WasBought(BankKey key) const;
    bool IsPayer() const { return !purchases.empty(); }
    Activity MyActivity() const;  // by the time between the last two
};

}
