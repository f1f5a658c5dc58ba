#pragma once
#include "economy/store/BankControllerState.h"
#include "economy/store/Purchase.h"
#include "framework/core/Offered.h"
#include "framework/persistence/DataController.h"

namespace Lodestar {
class Time;
}

namespace Bramblewick {

class Analytics;
class EventReporter;
class IRewardProvider;
struct ConnectionState;
struct PlatformDialog;
class UiManager;
struct Wallet;

namespace Bank {

struct ProductInformation;

// Turns real money into what the player gets for it, once for each purchase.
class BankController : public DataController<BankControllerState>,
                       public BankWindowHandler,
                       public BankPurchaseHandler,
                       public BankActivityHandler,
                       public IAPActivity {
public:
    const char* componentName() const override { return "bankcontroller"; }
    void OnInjected() override;

    void ShowMiniBankWindow(int price, Callback<bool> onComplete) override;
    void RequestToBuy(BankKey key, Callback<bool> onComplete) override;
    void BuyAndWait(BankKey key, Callback<bool> onComplete) override;
    std::optional<std::string> GetPrice(BankKey key) const override;
    Activity MyActivity() const override { return Data() ? Data()->MyActivity() : Activity::NoPayments; }
    bool IsActive() const override { return isActive; }
    void Inactive() override { isActive = false; }

private:
    void Init() override {}
    void PutRight(BankControllerState& state) override;
    std::vector<const BankSettings::Item*> Lots() const;  // that can be bought now
    const BankSettings::Item* FindLot(std::optional<BankKey> key) const;
    std::map<BankKey, Common::ProductInfo> GetPrices() const;

    void OnPurchaseComplete(Common::PurchaseInfo& info);
    void Give(const BankSettings::Item& lot, Common::PurchaseInfo& info);
    void Register(const BankSettings::Item& lot);
    bool IsSoldOnce(BankKey key) const;
    void GiveOwed();                                           // what was paid for in a save that has gone
    Callback<bool> TakeAwaited(const std::string& productId);  // an empty id: whatever is awaited
    void EndInVain(const std::string& productId, const std::string& message);
    Engine::Routine LosePatience();
    void OnRestoreComplete(const Common::RestoreInfo& info);
    void ReadPrices();
    void Report(std::optional<BankKey> key, const std::string& name, const std::string& action,
        const std::string& productId) const;

    Dependency<Lodestar::Time> time{this};
    Dependency<Common::Purchase> purchase{this};
    Dependency<UiManager> uiManager{this};
    Dependency<Analytics> analytics{this};
    Dependency<EventReporter> eventReporter{this};
    Dependency<BankSettings> bankSettings{this};
    Dependency<ProductInformation> products{this};
    Dependency<Wallet> wallet{this};
    Dependency<IRewardProvider> rewards{this};
    Dependency<ConnectionState> network{this};
    Offered<PlatformDialog> question{this};  // of the store

    std::map<BankKey, Common::ProductInfo> actualPrices;  // as the store tells them
    std::optional<std::string> awaitedProduct;
    Callback<bool> awaited;
    Engine::RoutineHandle patience;
    bool isActive = false;
};

}
}
