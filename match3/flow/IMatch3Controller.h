#pragma once
#include "engine/base/Event.h"
#include "match3/boosters/PlayedLevel.h"
#include "match3/flow/ConfirmLose.h"
#include "match3/flow/IMatch3Lives.h"
#include "match3/model/Goals.h"
#include <map>

namespace Bramblewick {
struct Reward;  // economy/RewardHandler.h
struct RewardHandler;
}

namespace Bramblewick::Match3 {

// How a level was won, as it stood when its last goal was reached.
struct LevelResult {
    int moves = 0;  // left
    int shuffleCounter = 0;
    std::map<std::string, int> usedBoosters = {};
};

// The game around a level, from the wish to play it to what follows its end.
//     Dependency<Match3::IMatch3Controller> match3{this};
//     match3->OnLevelWon.Add(this, [this](const Reward& reward) { ... });
class IMatch3Controller : public virtual IMatch3Lives, public virtual PlayedLevel {
public:
    Event<> OnSceneLoaded;            // the scene "Match" has come
    Event<> OnMatchLoaded;            // its level stands
    Event<const Reward&> OnLevelWon;  // credit it now, in this very call
    Event<int> OnExtraCoins;          // then, once the board rests: the diamonds for what was left over, also 0
    Event<bool> OnLevelLose;          // whether it cost a life
    Event<> OnLevelQuit;              // before the first move

    // Who wants to be asked before a started level is given up.
    virtual ConfirmLoseDialogs& OnConfirmLose() = 0;

    virtual std::shared_ptr<Match3Level> LastPlayedLevel() const = 0;
    virtual bool IsRetrying() const = 0;
    virtual int LevelIndex() const = 0;  // of the saga
    virtual std::vector<LevelGoal> GetLevelGoals() const = 0;

    virtual void StartLevel(std::shared_ptr<Match3Level> level, bool isShowDialog) = 0;
    // For consoles, tools and tests: the scene "Match" plays it when it comes. Costs no life and pays nothing.
    virtual void StartDebugLevel(std::shared_ptr<Match3Level> level) = 0;
    // The start window; after a loss perhaps an offer of help first. cancel: it was closed without playing.
    virtual void TryMatch3StartLevel(Callback<> cancel, bool afterLose) = 0;
    virtual void GoToMatch() = 0;  // takes a life and goes

    // Once for each level, when its last goal is reached: everything is credited and saved in this call. The show
    // comes later: rewardHandler.ShowReward with what this returns.
    virtual Reward WinStartedLevel(RewardHandler& rewardHandler, const LevelResult& result) = 0;
    virtual void CreditExtraCoins(int diamonds) = 0;  // the one sum that HUD, window and wallet show
    virtual void LoseStartedLevel() = 0;
    virtual void SetVictoryCallback(Callback<> callback) = 0;  // runs once, in WinStartedLevel

protected:
    ~IMatch3Controller() = default;
};

// Told by the running level, for whoever leads the player into levels and home again.
class IMatch3Events {
public:
    virtual void NotifyMatchLoaded() = 0;
    virtual void NotifyLevelStarted() = 0;
    virtual void NotifyLevelLose(bool lifeLost) = 0;
    virtual void NotifyLevelQuit() = 0;
    // Asks them, see ConfirmLoseDialogs::Ask.
    virtual void ConfirmLose(Callback<> onConfirm, Callback<> onCancel, Callback<> onDefault) = 0;

protected:
    ~IMatch3Events() = default;
};

}
