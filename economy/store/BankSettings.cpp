#include "economy/store/BankSettings.h"

namespace Bramblewick::Bank {

std::vector<const BankSettings::Item*> BankSettings::StaticLots() const {
    std::vector<const Item*> lots;
    for (auto* group : {&premiumCoinLots, &coinLots})
        for (auto& lot : *group)
            lots.push_back(&lot);
    return lots;
}

const BankSettings::Item* BankSettings::AnyLot(BankKey key) const {
    for (auto* group : {&premiumCoinLots, &coinLots, &oneTimeOffers, &timeLimitedOffers})
        for (auto& lot : *group)
            if (lot.key == key)
                return &lot;
    return nullptr;
}

std::vector<const BankSettings::Item*> BankSettings::ShopLots(const Lots& lots) {
    std::vector<const Item*> shown;
    for (auto& lot : lots)
        if (lot.isVisibleInShop)
            shown.push_back(&lot);
    return shown;
}

}
