#pragma once
#include "economy/store/AbstractPurchaseController.h"

namespace Bramblewick::Publisher {

// The store of the other family of phones. It tells of each purchase in a record of its own, and restores only when
// asked.
class IosPurchaseController : public AbstractPurchaseController {
public:
    void Restore() override;
    std::vector<Common::ProductInfo> GetProductsInfo() const override;
    std::string StoreName() const override { return {}; }  // it has but one, which players know

private:
    void InitializePurchaseService() override;
    void StartPurchase(const std::string& longId) override;
    void OnProductInformation(const std::string& report);
    void OnPurchased(const std::string& record);
    void OnRefused(const std::string& record);
    void OnRestored(const std::string&) { EndRestore(true); }
    void OnRestoreFailed(const std::string&) { EndRestore(false); }
    void EndRestore(bool succeed);

    bool restoreInProgress = false;
    int restoreCount = 0;  // purchases told since it was asked for
};

}
