#pragma once
#include "economy/BankHandlers.h"
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/Offered.h"
#include "framework/core/Reference.h"
#include "framework/link/TimerManager.h"
#include "framework/persistence/DataController.h"

namespace Bramblewick {

class ActivityController;
struct SagaModificator;
class UiManager;
namespace Farm {
class FarmViewEventQueue;
}
namespace SceneLoading {
class SceneLoader;
}

namespace Offers {

class OffersSettings : public BaseSettingsAsset {
public:
    struct Offer {
        Bank::BankKey key{};
        std::int32_t durationHours = 1;
        std::string content;  // what the window shows: a template with an OfferLot
        REFLECT(key, durationHours, content)
        RENAMED(content, "template")
    };
    std::int32_t UnlockLevel = 1;  // the next level to play from which there are offers
    std::vector<Offer> offers;     // the first one holds
    REFLECT(UnlockLevel, offers)
};

struct SavedOffer {
    Bank::BankKey Key{};
    std::shared_ptr<Lodestar::TimerData> TimerData;  // until the next one
    REFLECT(Key, TimerData)
};
struct OfferControllerState {
    std::optional<SavedOffer> CurrentOffer;
    REFLECT(CurrentOffer)
};

struct OfferInfo {
    Event<> OnOfferUpdated;
    virtual bool HasOffer() const = 0;
    virtual void ShowOffer(Callback<> onClose) = 0;

protected:
    ~OfferInfo() = default;
};

// Keeps one special offer, which is renewed when its time is over, and shows it once in each run.
class OfferController : public DataController<OfferControllerState>, public OfferInfo {
public:
    const char* componentName() const override { return "offercontroller"; }
    bool HasOffer() const override { return IsUnlocked() && Data()->CurrentOffer; }
    void ShowOffer(Callback<> onClose) override;

private:
    void Init() override;
    bool IsUnlocked() const;
    void UpdateOffer();
    void SetNewOffer();
    void Announce();

    Dependency<OffersSettings> settings{this};
    Dependency<Bank::BankActivityHandler> bank{this};
    Dependency<ActivityController> sessions{this};
    Dependency<TimerManager> timers{this};
    Dependency<UiManager> uiManager{this};
    Dependency<SceneLoading::SceneLoader> sceneLoader{this};
    Offered<SagaModificator> saga{this};
    Reference<Farm::FarmViewEventQueue> queue{this};
    bool wasShown = false;
};

}
}
