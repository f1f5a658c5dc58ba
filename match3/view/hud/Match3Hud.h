#pragma once
#include "framework/core/Offered.h"
#include "match3/flow/LevelSavings.h"
#include "match3/model/Services.h"
#include "match3/view/FieldView.h"
#include "match3/view/hud/Boosters.h"
#include "match3/view/hud/Goals.h"
#include "match3/view/hud/HintPanel.h"
#include "match3/view/hud/Phrases.h"

namespace Bramblewick::Match3 {
struct PlayedLevel;
}

namespace Bramblewick::Match3::View {

class BoosterPhrase;
class MatchLevel;
class Pause;

// The fixed widgets of the HUD, as the scene's author set them.
class Match3Interface : public PanelBehaviour {
public:
    Link<GoalsWithCounter> goalPanel{this};
    Link<MovesCounter> movesPanel{this};
    Link<LevelNumber> levelPanel{this};
    Link<CoinsPanel> coinsPanel{this};
    Link<HintPanel> hintPanel{this};
    Link<FinalCascadeSkipPanel> cascadeSkipPanel{this};
    Link<SceneObject> animalBoosterRoot{this};
    Link<CanvasGroup> pausePanel{this}, boostersPanel{this};  // perhaps none
    Link<Boosters> boosters{this};
    COMPONENT(Match3Interface, PanelBehaviour)
    REFLECT(goalPanel, movesPanel, levelPanel, coinsPanel, hintPanel, cascadeSkipPanel, animalBoosterRoot, pausePanel,
        boostersPanel, boosters)
};

// What the level says about its HUD, brought to the panels that show it. They are found by name whenever they are
// needed.
class Match3Hud : public BaseBehaviour, public Match3UIController, public HudPlaces {
public:
    void MovesUpdate(int moves, bool notifyDanger) override { Panel().movesPanel->UpdateState(moves, notifyDanger); }
    void SetLevel(int number) override;
    void SetInteractable(bool interactable) override;
    void SetGoals(const std::vector<LevelGoal>& goals, bool showStartPanel) override;
    void UpdateTargets(int spot, int delta) override { Panel().goalPanel->UpdateActualGoalsText(spot, delta); }
    void SetBoosters() override { Panel().boosters->SetBoosters(); }
    bool SetStoreroomBoosters() override;
    bool SetPassiveBoosters() override;
    void ShowAnimalBoosterPhrase() override;
    void HighlightBooster(BoosterType type) override { Panel().boosters->HighlightBooster(type); }
    void HideBoosterHints() override { Panel().boosters->HideBoosterHints(); }
    void ApplyBooster() override {  // one has been used
        Panel().boosters->UpdateSlots();
        Panel().boosters->CancelSelected();
    }
    void ShowShufflePhrase() override;
    void ShowSkipPanel(std::function<void()> onClick) override;
    void CloseSkipPanel() override { Panel().cascadeSkipPanel->Close(); }
    void ShowCoinsPanel() override { Panel().coinsPanel->ShowPanel(); }
    void SetCoins(int coins) override { Panel().coinsPanel->SetCoinsCount(coins); }
    void ShowPiggyBankPanel(std::function<void()> onComplete, int) override {
        savings ? savings->ShowSavings(std::move(onComplete)) : onComplete();
    }
    void UpdateCoins(int coins) override { Panel().coinsPanel->UpdateCoinsCount(coins); }
    void ShowEndingPanel(bool success, std::function<void()> onComplete) override;
    void ShowLevelCompleteMessage() override;

    Vec2 GetGoalPosition(int spot) override { return Vec2(Panel().goalPanel->GetGoalPosition(spot)); }
    Vec2 GetCoinPosition() override { return Vec2(Panel().coinsPanel->GetCoinPosition()); }
    Vec2 GetCountPosition() override { return Vec2(Panel().movesPanel->GetCountPosition()); }
    Vec2 AnimalBoosterRoot() override { return Vec2(Panel().animalBoosterRoot->WorldPosition()); }
    Vec2 BoosterRoot() override;
    void SetAlpha(float alpha) override;

    COMPONENT(Match3Hud, BaseBehaviour, Match3UIController, HudPlaces)
protected:
    void OnStart() override;

private:
    Match3Interface& Panel();
    BoosterPhrase& Phrase();
    Dependency<UiManager> uiManager{this};
    Dependency<PlayedLevel> match3{this};
    Reference<MatchLevel> level{this};
    Offered<LevelSavings> savings{this};
    Reference<FieldView> view{this};
};

}
