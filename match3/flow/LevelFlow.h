#pragma once
#include "economy/RewardHandler.h"
#include "framework/core/Callback.h"
#include "framework/core/Container.h"
#include "framework/core/Offered.h"
#include "match3/mechanics/Match3GameController.h"

namespace Bramblewick {
class Analytics;
class EventReporter;
class PlacementIntegrator;
class UiManager;
struct LevelTutorials;
struct PlayerState;
struct SceneTransfer;
struct Wallet;
namespace GameStart {
struct Farm;
}
namespace SceneLoading {
class SceneLoader;
}
namespace Triggers {
class TriggerSystem;
}
namespace User {
class UserController;
}
}

namespace Bramblewick::Match3 {

class BoosterEscalationSetting;
class IMatch3Controller;
class IMatch3Events;
class LevelBoosterController;
class Match3LivesController;

// Leads the running level to its end: a win is paid, a loss may be averted or tried again, and all ways lead home.
class LevelFlow : public Object, public LevelListener {
public:
    // The player wants out. Before he has done anything he just leaves; later he is asked, also when no life is lost.
    void OnTryExitGame();
    Event<> onUnpause;  // the level was given up or goes on: whoever has paused it lets time run again

    void Begin(Match3GameController& game) override;
    void NotifyEventHappened(TriggerEvents triggerEvent) override;
    void OnLevelStarted() override;
    void OnMatchLoaded() override;
    bool HaveTutorialsInProgress() override;
    int RewardCoins() override;
    bool VictoryWindowFollows() override;

private:
    void Win();  // the last goal is reached: the level is credited now; what was left over, and the show, come after
    void End(Match3GameController::Outcome how);

    void ShowPlayOnWindow();
    void BuyEscalationPack(Callback<> onSuccess);
    void OnLoseWindowCancel();
    Engine::Routine TellOfClock();  // that has ended the level
    void LoseGame(bool playerEndLevel, bool lifeLost);
    void ReportLoss(bool playerEndLevel);
    void ShowStartMatchDialog();
    void ShowDefaultConfirmExit(bool lifeLost);
    void LeaveUnplayed();  // before the first move: the life comes back
    void ResumeGame();
    void QuitMatch3();
    void GoHome();

    Ptr<Match3GameController> game;  // false once the scene has gone
    bool won = false, ended = false;
    int attemptsPass = 1;  // offers to play on in this level, with the next one
    Reward reward;

    Dependency<IMatch3Controller> match3{this};
    Dependency<IMatch3Events> match3Events{this};
    Dependency<Match3LivesController> lives{this};
    Dependency<Match3RewardProvider> rewards{this};
    Dependency<BoosterEscalationSetting> packs{this};
    Dependency<LevelBoosterController> boosters{this};
    Dependency<User::UserController> user{this};
    Dependency<Wallet> wallet{this};
    Dependency<UiManager> uiManager{this};
    Dependency<Triggers::TriggerSystem> triggers{this};
    Dependency<Analytics> analytics{this};
    Dependency<PlacementIntegrator> placements{this};
    Dependency<EventReporter> eventReporter{this};
    Dependency<PlayerState> playerState{this};
    Dependency<SceneTransfer> sceneTransfer{this};
    Dependency<SceneLoading::SceneLoader> sceneLoader{this};
    Offered<GameStart::Farm> farm{this, "MyFarm"};
    Offered<LevelTutorials> tutorials{this};
};

}
