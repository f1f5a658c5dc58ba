#pragma once
#include "economy/store/AbstractPurchaseController.h"

namespace Bramblewick::Common {

// For devices without a store: whatever is wanted is given after two seconds, for nothing.
class NonIOSPurchaseController : public Publisher::AbstractPurchaseController {
public:
    void Buy(const std::string& productId) override;
    void Restore() override {}
    std::vector<ProductInfo> GetProductsInfo() const override { return {}; }
    std::string StoreName() const override { return {}; }

private:
    void InitializePurchaseService() override;
    bool CanStartPurchase(const std::string&) const override { return false; }
    void StartPurchase(const std::string&) override {}
    Routine GiveLater(std::string productId);
};

}
