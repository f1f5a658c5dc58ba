#pragma once
#include "economy/store/Purchase.h"
#include "framework/persistence/DataController.h"
#include "services/GameStart.h"
#include "services/sdk/NotificationCenter.h"

namespace PublisherSdk {
class publisherPurchase;
class publisherPurchaseAndroid;
}

namespace Bramblewick {

namespace Bank {
struct ProductInformation;
}

namespace Publisher {

class PublisherSettings;

struct PurchasesState {
    // Paid and given, but perhaps not finished at the store, which then tells of them again. Saved together
    // with what was given.
    std::vector<std::string> given;  // short ids
    REFLECT(given)
};

// The store behind the publisher's library. Its messages are only hints: they may come twice, late, or from
// nowhere. So a purchase is given when the store itself says that it is paid and not finished, and when it
// hasn't been given yet; and it is finished only once what was given is on the disk.
class AndroidPurchaseController : public DataController<PurchasesState>,
                                  public Common::Purchase,
                                  public GameStart::Purchases {
public:
    const char* componentName() const override { return "purchases"; }
    void OnInjected() override;
    void LoadPurchases() override;  // by the loading scene

    void Buy(const std::string& productId) override;
    void Restore() override;
    std::vector<Common::ProductInfo> GetProductsInfo() const override;
    std::string StoreName() const override;

private:
    void Init() override {}
    void Observe(const char* notification, void (AndroidPurchaseController::*handle)(const std::string& arg));
    void OnBillingStarted(const std::string&);
    void OnBillingFailed(const std::string&) { isBillingAvailable = false; }
    void OnProductInformation(const std::string&);
    void OnAskUser(const std::string& id);
    void OnSucceeded(const std::string& longId);
    void OnFailed(const std::string& longId);
    void OnRestoreFailed(const std::string& longId);
    void Ignore(const std::string&) {}

    bool Start(const std::string& productId);  // false: the store doesn't want to
    void Give(const std::string& productId);
    bool Finish(const std::string& productId);
    bool WasGiven(const std::string& productId) const;
    void Forget(const std::string& productId);
    bool IsOnDisk();  // writes all that has changed
    void Fail(const std::string& productId);

    std::string Prefix() const;  // of long ids
    std::string GetLongProductId(const std::string& productId) const { return Prefix() + productId; }
    std::string GetShortProductId(const std::string& longId) const;
    std::vector<std::string> LongIds() const;

    Dependency<Bank::ProductInformation> products{this};
    Dependency<PublisherSettings> settings{this};
    Dependency<PublisherSdk::NotificationCenter> center{this};
    Dependency<PublisherSdk::publisherPurchase> store{this};
    Dependency<PublisherSdk::publisherPurchaseAndroid> androidStore{this};
    Dependency<Lodestar::LocalStorage> disk{this};
    Ptr<SceneObject> messages;  // receives those of the library
    bool isBillingAvailable = false;
};

}
}
