#include "match3/view/hud/Match3Hud.h"
#include "content/UserGroup.h"
#include "framework/core/Check.h"
#include "match3/view/MatchLevel.h"

namespace Bramblewick::Match3::View {

Match3Interface& Match3Hud::Panel() {
    auto* panel = uiManager->GetPanel<Match3Interface>("Match3InterfacePanel");
    Check::NotNull(panel, "The level has no HUD");
    return *panel;
}

void Match3Hud::SetLevel(int number) {
    SetAlpha(1);  // a won level has faded it, and counted its diamonds
    Panel().coinsPanel->Reset();
    CloseSkipPanel();  // of a level that was left in its final cascade
    Panel().levelPanel->SetLevel(
        number, level->Assets().difficulty.IsHardLevel(false, number, UserGroup::Of(world()).Value()));
}

void Match3Hud::SetInteractable(bool interactable) {
    auto& panel = Panel();
    for (auto* group : {panel.pausePanel.get(), panel.boostersPanel.get()})
        if (group)
            group->interactable = interactable;
}

void Match3Hud::SetGoals(const std::vector<LevelGoal>& goals, bool showStartPanel) {
    const Field* field = view ? view->FindField() : nullptr;
    Panel().goalPanel->SetGoals(goals, field);
    if (auto* info = uiManager->GetPanel<LevelInfo>("LevelInfo")) {
        info->Initialize(goals, field);
        info->ShowStart(showStartPanel, {});
    }
}

void Match3Hud::ShowShufflePhrase() {
    if (auto* phrase = uiManager->GetPanel<ShufflePhrase>("ShufflePhrase"))
        phrase->Show();
}

void Match3Hud::ShowEndingPanel(std::function<void()> onComplete) {
    if (auto* info = uiManager->GetPanel<LevelInfo>("LevelInfo"))
        info->ShowEnding(std::move(onComplete));
    else
        onComplete();
}

void Match3Hud::ShowLevelCompleteMessage() {
    if (auto* phrase = uiManager->GetPanel<LevelCompletePhrase>("LevelComplete"))
        phrase->Show();
}

void Match3Hud::SetAlpha(float alpha) {
    for (auto& root : world().scenes.Roots())
        for (auto* part : root->GetComponentsInChildren<HiddenOnFinishBehaviour>())
            part->SetAlpha(alpha);
}

}
