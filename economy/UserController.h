#pragma once
#include "economy/Wallet.h"
#include "framework/core/Offered.h"
#include "framework/link/Migrations.h"
#include "framework/persistence/DataController.h"
#include "services/GameStart.h"

namespace Lodestar {
class LoginInfo;
}
namespace Bramblewick {
class Analytics;
class AnalyticsSources;
class IRewardProvider;
namespace Bank {
struct BankWindowHandler;
}
}

namespace Bramblewick::User {

class UserSettingsContainer;

struct UserState {
    std::optional<std::int32_t> diamonds;
    std::optional<std::string> name, avatar, userId;
    std::int32_t lastOpenedFarmId = 0;
    std::optional<std::int32_t> failLevelCounter;
    std::optional<bool> isTakenRewardLoginFB, isPayer;
    std::optional<bool> isRewardLoginOwed;  // he has begun to sign in, and hasn't been paid yet
    REFLECT(diamonds, name, avatar, userId, lastOpenedFarmId, failLevelCounter, isTakenRewardLoginFB, isPayer,
        isRewardLoginOwed)
    OPTIONAL(isRewardLoginOwed)
};

// The player's diamonds, and the few facts about him that the game keeps.
class UserController : public DataController<UserState>, public Wallet {
public:
    const char* componentName() const override { return "user"; }
    void OnInjected() override;

    int Diamonds() const override { return Data() ? Data()->diamonds.value_or(0) : 0; }
    std::optional<int> DiamondsIn(const Lodestar::CloudStorage::Texts& save) const;  // none: a newer version's
    bool IsSpendCoins(int amount) const override { return Diamonds() >= amount; }
    void AddCoins(int amount, const std::string& location, const std::string& transactionId, bool updateUI) override;
    bool SpendDiamonds(int amount, const std::string& location, Callback<bool> onComplete, bool updateUI) override;
    bool SpendDiamondsIfNotShowBank(
        int amount, const std::string& location, Callback<bool> onComplete, bool updateUI) override;
    void ShowMiniBank(int price, Callback<bool> onComplete) override;
    void UpdateDiamondsUI() override { OnCoinsChanged(Diamonds()); }

    // ---- the player; each change is saved ----
    std::optional<std::string> UserId() const { return Data() ? Data()->userId : std::nullopt; }
    std::string Name() const { return Data()->name.value_or(""); }
    void SetName(std::string value);
    std::string Avatar() const { return Data()->avatar.value_or(""); }
    void SetAvatar(std::string value);
    int NumberFarm() const { return Data()->lastOpenedFarmId + 1; }
    bool IsTakenRewardLoginFB() const { return Data()->isTakenRewardLoginFB.value_or(false); }
    void SetTakenRewardLoginFB(bool value);
    bool IsRewardLoginOwed() const { return Data()->isRewardLoginOwed.value_or(false); }
    void OweRewardLogin();                                                         // until it is taken
    int FailLevelCounter() const { return Data()->failLevelCounter.value_or(0); }  // levels lost since the last win
    void IncrementFailLevelCounter() { SetFailLevelCounter(FailLevelCounter() + 1); }
    void ResetFailLevelCounter() { SetFailLevelCounter(0); }

protected:
    void Init() override;
    std::unique_ptr<UserState> CreateDefaultState() override;
    void PutRight(UserState& state) override;

private:
    void SetDiamonds(std::int64_t value);
    void SetUserId(const std::string& id);
    void SetFailLevelCounter(int value);
    void AddMigrations();
    Dependency<UserSettingsContainer> settings{this};
    Dependency<Analytics> analytics{this};
    Dependency<AnalyticsSources> sources{this};
    Dependency<IRewardProvider> rewards{this};
    Dependency<Lodestar::LoginInfo> login{this};
    Dependency<MigrationEvents> migrationEvents{this};
    Offered<Bank::BankWindowHandler> bank{this};
};

}

namespace Bramblewick {
using User::UserController;
}
