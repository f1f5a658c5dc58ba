#pragma once
#include "economy/store/BankSettings.h"

namespace Bramblewick::Bank {

// The register of all that the player has paid for, oldest first.
struct BankControllerState {
    struct PurchaseInfo {
        BankKey Key{};
        std::int64_t Timestamp = 0;  // seconds since 1970, by the server's clock
        BankSettings::ItemSize Size{};
        REFLECT(Key, Timestamp, Size)
    };
    std::vector<PurchaseInfo> purchases;
    REFLECT(purchases)

    void RegisterPurchase(BankKey key, std::int64_t timestamp, BankSettings::ItemSize size);
    bool WasBought(BankKey key) const;
    bool IsPayer() const { return !purchases.empty(); }
    Activity MyActivity() const;  // by the time between the last two
};

}
