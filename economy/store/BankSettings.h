#pragma once
#include "economy/BankHandlers.h"
#include "framework/core/BaseSettingsAsset.h"
#include "services/Rewards.h"

namespace Bramblewick::Bank {

// What the bank sells: assets/resources/GameDesign/BankSettings.json
class BankSettings : public BaseSettingsAsset {
public:
    enum class ItemSize : std::int32_t { Small, Medium, Big };

    struct Item {  // a lot
        BankKey key{};
        std::string defaultPrice = {};                 // in euros; shown while the store tells none
        std::int32_t defaultCoins = 0;                 // for judging whether the lot covers a missing amount
        std::int32_t realCoins = 0;                    // diamonds that the player gets
        std::vector<RewardItem> additionalItems = {};  // and what else
        ItemSize size{};
        bool isVisibleInShop = true;  // false: sold elsewhere, as the piggy bank is
        REFLECT(key, defaultPrice, defaultCoins, realCoins, additionalItems, size, isVisibleInShop)
    };

    using Lots = std::vector<Item>;
    Lots coinLots, premiumCoinLots;
    Lots oneTimeOffers;      // once for each player
    Lots timeLimitedOffers;  // shown in the window's layout; neither priced nor sold
    REFLECT(coinLots, premiumCoinLots, oneTimeOffers, timeLimitedOffers)

    std::vector<const Item*> StaticLots() const;  // always for sale: premium lots, then coin lots
    const Item* AnyLot(BankKey key) const;        // the first with this key, premium lots first; nullptr: none
    static std::vector<const Item*> ShopLots(const Lots& lots);  // those that the bank's window shows
};

ENUM(BankSettings::ItemSize, Small, Medium, Big)

}
