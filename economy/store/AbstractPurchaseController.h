#pragma once
#include "economy/store/Purchase.h"
#include "framework/persistence/DataController.h"
#include "services/GameStart.h"
#include "services/sdk/NotificationCenter.h"

namespace PublisherSdk {
class publisherPurchase;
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
    bool TakeOver(const PurchasesState& other);
};

// What holds for every store behind the publisher's library. Its messages are only hints: they may come twice, late, or
// from nowhere. So a purchase is given when the store itself says that it is paid and not finished, and when it
// hasn't been given yet; and it is finished only once what was given is on the disk.
class AbstractPurchaseController : public DataController<PurchasesState>,
                                   public Common::Purchase,
                                   public GameStart::Purchases {
public:
    const char* componentName() const override { return "purchases"; }
    void OnInjected() override;
    void LoadPurchases() override;  // by the loading scene
    void Buy(const std::string& productId) override;

protected:
    virtual void InitializePurchaseService() = 0;
    virtual bool CanStartPurchase(const std::string& longId) const;
    virtual void StartPurchase(const std::string& longId) = 0;

    void OnSucceeded(const std::string& longId, const std::string& transactionId = "");
    void OnFailed(const std::string& longId, bool canceled = false);
    void Give(const std::string& productId, const std::string& transactionId = "");
    void Forget(const std::string& productId);  // the next one is a new one
    template <class Self> void Observe(const char* notification, void (Self::*handle)(const std::string& arg)) {
        center->AddObserver(this, notification,
            [self = static_cast<Self*>(this), handle](const std::string& arg) { (self->*handle)(arg); });
    }

    std::string GetLongProductId(const std::string& productId) const { return Prefix() + productId; }
    std::string GetShortProductId(const std::string& longId) const;
    std::vector<std::string> LongIds() const;

    Dependency<Bank::ProductInformation> products{this};
    Dependency<PublisherSdk::publisherPurchase> store{this};

private:
    void Init() override {}
    bool Start(const std::string& productId);  // false: the store doesn't want to
    bool Finish(const std::string& productId);
    bool WasGiven(const std::string& productId) const;
    void Fail(const std::string& productId, bool canceled = false);
    bool IsOnDisk();             // writes all that has changed
    std::string Prefix() const;  // of long ids

    Dependency<PublisherSettings> settings{this};
    Dependency<PublisherSdk::NotificationCenter> center{this};
    Dependency<Lodestar::LocalStorage> disk{this};
    Ptr<SceneObject> messages;  // receives those of the library
};

}
}
