#pragma once
#include "economy/BankHandlers.h"
#include "framework/core/BaseSettingsAsset.h"

namespace Bramblewick::Bank {

// Under which ids the store sells the bank's lots. These are the short ones; see AbstractPurchaseController.h.
struct ProductInformation {
    using Ids = std::vector<std::string>;
    virtual Ids GetProductIdList() const = 0;                          // all, those that can be bought again first
    virtual Ids GetConsumable() const = 0;                             // can be bought again
    virtual Ids GetNonConsumable() const = 0;                          // once for each player
    virtual std::string GetProductIdByBankKey(BankKey key) const = 0;  // empty, with an error in the log: none
    virtual std::optional<BankKey> GetBankKeyByProductId(const std::string& id) const = 0;

protected:
    ~ProductInformation() = default;
};

class ProductSettings : public BaseSettingsAsset,
                        public ProductInformation {  // assets/resources/ProductSettings.json
public:
    struct ProductItem {
        BankKey key{};
        std::string ios_productId, android_productId,
            pc_productId;  // only the second is used, on every device
        REFLECT(key, ios_productId, android_productId, pc_productId)
    };
    std::vector<ProductItem> consumable, nonconsumable;
    REFLECT(consumable, nonconsumable)

    Ids GetProductIdList() const override;
    Ids GetConsumable() const override;
    Ids GetNonConsumable() const override;
    std::string GetProductIdByBankKey(BankKey key) const override;
    std::optional<BankKey> GetBankKeyByProductId(const std::string& id) const override;

private:
    std::vector<ProductItem> AllProducts() const;
};

}
