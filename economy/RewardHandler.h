#pragma once
#include "engine/base/Reflect.h"

namespace Bramblewick {

// What a won match-3 level brings.
struct Reward {
    std::int32_t Coins = 0;       // diamonds
    std::int32_t ExtraCoins = 0;  // diamonds of an event, on top
    std::int32_t Count = 0;       // stars
    REFLECT(Coins, ExtraCoins, Count)
    bool IsAny() const { return Count >= 1 || Coins > 0; }
};

// Who pays for a level: the saga, or the event in which it was played.
struct RewardHandler {
    virtual Reward GetReward() const = 0;              // of the level that is played now; before its win
    virtual bool ShowsWindow() const { return true; }  // or goes home at once
    // When the level's own show is over: the victory window, and home. extraDiamonds: for what was left over in it.
    virtual void ShowReward(const Reward& reward, int extraDiamonds) = 0;

protected:
    ~RewardHandler() = default;
};

// An event offers its own handler under this name: Offered<RewardHandler> event{this, adventureRewards}.
inline constexpr const char* adventureRewards = "AdventureEvent";

struct Match3RewardProvider {
    virtual RewardHandler& CurrentRewardHandler() const = 0;  // by where the player is

protected:
    ~Match3RewardProvider() = default;
};

}
