#pragma once
#include "economy/store/PiggyBankInfo.h"
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/Offered.h"
#include "framework/core/Reference.h"
#include "framework/persistence/DataController.h"
#include "match3/flow/LevelSavings.h"

namespace Bramblewick {

struct ConnectionState;
struct PlayerState;
struct Reward;
struct SagaInfo;
struct SagaModificator;
struct Wallet;
class UiManager;
namespace Bank {
enum class BankKey : std::int32_t;
struct BankPurchaseHandler;
class PurchaseShow;
}
namespace Farm {
class FarmViewEventQueue;
}
namespace Features {
class FeatureManager;
}
namespace Match3 {
class IMatch3Controller;
}
namespace SceneLoading {
class SceneLoader;
}

namespace PiggyBank {

class PiggyBankSettings : public BaseSettingsAsset {
public:
    std::int32_t UnlockLevel = 1;             // the next level to play from which it is there
    std::int32_t CoinsMultiplier = 1;         // diamonds in it for each that a level brings
    std::int32_t CoinsPurchaseThreshold = 1;  // it can be opened from so many
    std::int32_t CoinsMax = 1;
    std::int32_t DurationHours = 1;           // until a full one is emptied; piggy_bank_about_text names it
    std::int32_t StartShowCooldownHours = 1;  // between two offers at home
    REFLECT(UnlockLevel, CoinsMultiplier, CoinsPurchaseThreshold, CoinsMax, DurationHours, StartShowCooldownHours)
};

struct PiggyBankControllerState {
    std::shared_ptr<TimerData> LastShowTimerData, ResetTimerData;
    std::int32_t Coins = 0;
    bool WasBought = false;
    // What was in it when the player last began to pay: he gets these, however late that is confirmed.
    std::int32_t PromisedCoins = 0;
    REFLECT(LastShowTimerData, ResetTimerData, Coins, WasBought, PromisedCoins)
    bool TakeOver(const PiggyBankControllerState& other);  // what was paid for in another save of the player
};

// Saves diamonds with each won level. The player can open it once, for real money.
class PiggyBankController : public DataController<PiggyBankControllerState>,
                            public PiggyBankButtonInfo,
                            public PiggyBankMatchPanelInfo,
                            public PiggyBankMatchWindowInfo,
                            public PiggyBankCheater,
                            public LevelSavings {
public:
    const char* componentName() const override { return "piggybankcontroller"; }

    std::shared_ptr<TimerData> ResetTimer() const override { return Data()->ResetTimerData; }
    int CoinsPrevious() const override { return coinsPrevious; }
    int CoinsCurrent() const override { return Data()->Coins; }
    int CoinsMax() const override { return settings->CoinsMax; }
    bool IsButtonVisible() const override;
    bool IsPanelVisible() const override;
    void ShowPiggyBank(Callback<> onClose) override;

    void OnLevelWon(const Reward& reward);  // told by the level's end

    void ShowSavings(std::function<void()> onComplete) override;

    bool IsCheaterVisible() const override;
    void CheaterAddCoins(int delta) override;
    void CheaterSetTimer(TimeSpan span) override;
    void CheaterResetSave() override { Reset(false); }

private:
    void OnInjected() override;
    void Init() override;
    void PutRight(PiggyBankControllerState& state) override {
        state.Coins = std::max(state.Coins, 0);
        state.PromisedCoins = std::max(state.PromisedCoins, 0);
    }
    void Activate();
    void OnFarmLoaded(const std::string& scene);
    void NoteOffer();
    void Collect(int diamonds);
    void SetCoins(int coins);
    void SetResetTimer(std::optional<TimeSpan> span);
    void Reset(bool wasBought);
    void Empty() { Reset(Data()->WasBought); }  // it was full for too long

    bool IsUnlocked(int levelsAhead) const;
    bool IsAvailable(int levelsAhead = 0) const;
    bool IsFarmLocation() const;
    bool IsOnline() const;
    bool IsBuyable() const;

    void Buy(Callback<> onComplete);
    void Pay(Bank::BankKey lot);

    Dependency<PiggyBankSettings> settings{this};
    Dependency<Features::FeatureManager> features{this};
    Dependency<TimerManager> timers{this};
    Dependency<UiManager> uiManager{this};
    Dependency<SceneLoading::SceneLoader> sceneLoader{this};
    Dependency<SagaInfo> saga{this};
    Offered<SagaModificator> levels{this};
    Dependency<Wallet> wallet{this};
    Dependency<PlayerState> player{this};
    Dependency<ConnectionState> connection{this};
    Dependency<Bank::BankPurchaseHandler> bank{this};
    Dependency<Bank::PurchaseShow> purchases{this};
    Offered<Match3::IMatch3Controller> match3{this};
    Reference<Farm::FarmViewEventQueue> queue{this};
    int coinsPrevious = 0;
    bool isActive = false;
    bool isOffered = false;        // at home, in this run
    bool wasJustUnlocked = false;  // then the offer doesn't wait for anything
};

}
}
