#pragma once
#include "economy/LevelStarter.h"
#include "framework/core/Offered.h"
#include "framework/core/Reference.h"
#include "kinds/BoosterType.h"
#include "match3/flow/FarmLives.h"
#include "match3/flow/IMatch3Controller.h"

namespace Bramblewick {
class Analytics;
class AnalyticsSources;
class EventReporter;
class PlacementIntegrator;
struct PlayerState;
namespace Farm {
class FarmViewEventQueue;
}
namespace SceneLoading {
class SceneLoader;
}
namespace User {
class UserController;
}
}

namespace Bramblewick::Match3 {

class BoosterInventory;
class BoosterShop;
class Match3Loader;
class Match3LivesController;

// The game around the levels; it owns the farm's lives, too.
class Match3Controller : public FarmLives, public IMatch3Controller, public IMatch3Events, public LevelStarter {
public:
    void OnInjected() override;

    ConfirmLoseDialogs& OnConfirmLose() override { return confirmLoseDialogs; }
    std::shared_ptr<Match3Level> StartedLevel() const override { return startedLevel; }
    std::shared_ptr<Match3Level> LastPlayedLevel() const override { return lastPlayedLevel; }
    int Attempts() const override { return attempts; }
    bool IsRetrying() const override { return startedLevel && startedLevel == lastPlayedLevel; }
    bool IsSagaLevel() const override;
    DifficultyLevel LevelDifficulty() const override;
    int LevelIndex() const override;
    std::vector<LevelGoal> GetLevelGoals() const override;

    void StartLevel(std::shared_ptr<Match3Level> level, bool isShowDialog) override;
    void StartDebugLevel(std::shared_ptr<Match3Level> level) override;
    void TryMatch3StartLevel(Callback<> cancel, bool afterLose) override;
    void GoToMatch() override;
    Reward WinStartedLevel(RewardHandler& rewardHandler, const LevelResult& result) override;
    void CreditExtraCoins(int diamonds) override;
    void LoseStartedLevel() override { lastPlayedLevel = startedLevel; }
    void SetVictoryCallback(Callback<> callback) override { onVictoryCallback = std::move(callback); }

    void NotifyMatchLoaded() override { OnMatchLoaded(); }
    void NotifyLevelStarted() override {
        KeepLife();
        OnLevelStarted();
    }
    void NotifyLevelLose(bool lifeLost) override { OnLevelLose(lifeLost); }
    void NotifyLevelQuit() override { OnLevelQuit(); }
    void ConfirmLose(Callback<> onConfirm, Callback<> onCancel, Callback<> onDefault) override;

    int MaxProceedLevel() const override;
    void StartSagaLevel(int number, bool isShowDialog, Callback<> onVictory) override;

private:
    void ShowStartWindow(Callback<> cancel, bool afterLose);
    void ShowMatch3HelpBoosterWindow(BoosterType type, Callback<> afterClose);
    void SelectBooster(BoosterType type, Callback<> onComplete);
    Engine::Routine GoWhenFree();  // a scene that has just come can't be left for a second
    void Go();
    void OnLoadScene(const std::string& scene);
    void ReportWin(const Reward& reward, const LevelResult& result);

    std::shared_ptr<Match3Level> startedLevel, lastPlayedLevel;
    int attempts = 0;
    ConfirmLoseDialogs confirmLoseDialogs;
    Callback<> onVictoryCallback;
    Engine::RoutineHandle going;

    Dependency<SceneLoading::SceneLoader> sceneLoader{this};
    Dependency<PlayerState> playerState{this};
    Dependency<Match3Loader> loader{this};
    Dependency<Match3LivesController> lives{this};  // of the place where the player is
    Dependency<User::UserController> user{this};
    Dependency<BoosterInventory> boosterInventory{this};
    Dependency<BoosterShop> boosterShop{this};
    Dependency<EventReporter> eventReporter{this};
    Dependency<Analytics> analytics{this};
    Dependency<AnalyticsSources> sources{this};
    Dependency<PlacementIntegrator> placements{this};
    Reference<Farm::FarmViewEventQueue> farmViewEvents{this};
};

}
