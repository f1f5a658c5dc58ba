#include "farm/view/ui/PlayMatch3Button.h"
#include "content/UserGroup.h"
#include "engine/scene/SceneManager.h"
#include "farm/view/ui/FarmPanel.h"
#include "match3/mechanics/Module.h"
#include "text/TextInitializer.h"
#include "ui/elements/AttentionCatcher.h"
#include "ui/TutorialCover.h"
#include "ui/UiManager.h"

namespace Bramblewick::Farm::UI {

void PlayMatch3Button::OnStart() {
    button->onClick.Add(this, [this] { GoNextLevel(); });
    saga->OnProceedLevelChanged.Add(this, [this](int) { UpdateData(); });
    UpdateData();
    lessons = world().scenes.FindComponent<TutorialCover>();
    attention->Init({rewardImage->sprite.Name()});
    attention->TurnOn();
}

void PlayMatch3Button::OnUpdate() { attention->Turn(AllowAttention()); }

void PlayMatch3Button::OnDisable() { attention->TurnOff(); }

bool PlayMatch3Button::AllowAttention() const {
    return !saga->IsEveryLevelWon() &&
        (forceAllowAttention ||
            (farmPanel->IsUnlocked() && farmPanel->IsInteractable() && !(lessons && lessons->IsShowing()) &&
                !uiManager->HasActiveDialogs()));
}

void PlayMatch3Button::GoNextLevel() {
    OnClick();
    saga->StartProceedLevel(true);
}

void PlayMatch3Button::UpdateData() {
    levelIndex->SetParameters({std::to_string(saga->ProceedLevel())});
    levelIndex->Show(saga->IsEveryLevelWon() ? "message_title_done" : "start_level_level");
    UpdateHardLevel();
}

void PlayMatch3Button::UpdateHardLevel() {
    hardLevelImage->SetActive(
        design->difficulty.IsHardLevel(false, saga->ProceedLevel(), UserGroup::Of(world()).Value()));
}

void PlayMatch3Button::ShowNextLevel() {
    Show();
    UpdateData();
    forceAllowAttention = true;
}

}
