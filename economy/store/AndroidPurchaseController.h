#pragma once
#include "economy/store/AbstractPurchaseController.h"

namespace PublisherSdk {
class publisherPurchaseAndroid;
}

namespace Bramblewick::Publisher {

// The store that the game is published for.
class AndroidPurchaseController : public AbstractPurchaseController {
public:
    void Restore() override;  // at once: what the store still holds it has told at the start
    std::vector<Common::ProductInfo> GetProductsInfo() const override;
    std::string StoreName() const override;

private:
    void InitializePurchaseService() override;
    void StartPurchase(const std::string& longId) override;
    void OnBillingStarted(const std::string&);
    void OnBillingFailed(const std::string&) { isBillingAvailable = false; }
    void OnProductInformation(const std::string&);
    void OnAskUser(const std::string& id);
    void OnPurchased(const std::string& longId) { OnSucceeded(longId); }
    void OnRefused(const std::string& longId) { OnFailed(longId); }
    void OnCanceled(const std::string& longId) { OnFailed(longId, true); }
    void OnRestoreFailed(const std::string& longId);
    void Ignore(const std::string&) {}

    Dependency<PublisherSdk::publisherPurchaseAndroid> androidStore{this};
    bool isBillingAvailable = false;
};

}
