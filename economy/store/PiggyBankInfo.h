#pragma once
#include "engine/base/Event.h"
#include "framework/core/Callback.h"
#include "framework/link/TimerManager.h"

// What the piggy bank's views see of it.
namespace Bramblewick::PiggyBank {

struct PiggyBankInfo {
    Event<> OnUpdated;
    virtual std::shared_ptr<TimerData> ResetTimer() const = 0;  // it is full, and empties itself then; none: it isn't
    virtual int CoinsPrevious() const = 0;                      // before the last level
    virtual int CoinsCurrent() const = 0;
    virtual int CoinsMax() const = 0;

protected:
    ~PiggyBankInfo() = default;
};

struct PiggyBankButtonInfo : virtual PiggyBankInfo {
    virtual bool IsButtonVisible() const = 0;
    virtual void ShowPiggyBank(Callback<> onClose) = 0;
};

struct PiggyBankMatchPanelInfo : virtual PiggyBankInfo {
    virtual bool IsPanelVisible() const = 0;
};

struct PiggyBankMatchWindowInfo : virtual PiggyBankInfo {
    Event<> OnBought;  // and about to be emptied into the wallet
};

struct PiggyBankCheater : virtual PiggyBankInfo {
    virtual bool IsCheaterVisible() const = 0;
    virtual void CheaterAddCoins(int delta) = 0;
    virtual void CheaterSetTimer(TimeSpan span) = 0;
    virtual void CheaterResetSave() = 0;
};

}
