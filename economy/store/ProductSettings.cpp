#include "economy/store/ProductSettings.h"
#include "framework/core/Log.h"

namespace Bramblewick::Bank {

static ProductSettings::Ids IdsOf(const std::vector<ProductSettings::ProductItem>& products) {
    ProductSettings::Ids ids;
    for (auto& product : products)
        ids.push_back(product.android_productId);
    return ids;
}

std::vector<ProductSettings::ProductItem> ProductSettings::AllProducts() const {
    auto all = consumable;
    all.insert(all.end(), nonconsumable.begin(), nonconsumable.end());
    return all;
}

ProductSettings::Ids ProductSettings::GetProductIdList() const { return IdsOf(AllProducts()); }
ProductSettings::Ids ProductSettings::GetConsumable() const { return IdsOf(consumable); }
ProductSettings::Ids ProductSettings::GetNonConsumable() const { return IdsOf(nonconsumable); }

std::string ProductSettings::GetProductIdByBankKey(BankKey key) const {
    for (auto& product : AllProducts())
        if (product.key == key)
            return product.android_productId;
    Log::Error("Add product information in Resources/ProductSettings for key " + ToText(key));
    return {};
}

std::optional<BankKey> ProductSettings::GetBankKeyByProductId(const std::string& id) const {
    for (auto& product : AllProducts())
        if (product.android_productId == id)
            return product.key;
    return std::nullopt;
}

}
