#include "match3/view/hud/Pause.h"
#include "engine/scene/SceneManager.h"
#include "match3/flow/LevelFlow.h"
#include "match3/view/hud/Boosters.h"
#include "match3/view/MatchLevel.h"
#include "services/ButtonBackController.h"
#include "services/sdk/Publisher.h"
#include "ui/TutorialCover.h"
#include "ui/UiManager.h"

namespace Bramblewick::Match3::View {

void Pause::OnAwake() {
    buttonPlay->onClick.Add(this, [this] { OnPause(); });
    buttonResume->onClick.Add(this, [this] { OnPause(); });
    buttonExit->onClick.Add(this, [this] { flow->OnTryExitGame(); });
    buttonOptions->onClick.Add(this, [this] { ShowOptions(); });
    buttonHelp->onClick.Add(this, [this] { ShowHelp(); });
    flow->onUnpause.Add(this, [this] { UnPause(); });
    // A window over the pause stands alone: two of them would be twice as dark.
    uiManager->onDialogShowingStarted.Add(this, [this] { back->SetActive(false); });
    uiManager->onAllDialogsClosed.Add(this, [this] { back->SetActive(isPauseActive); });
    back->SetActive(false);
    SetTime();
    buttonBackController->EscapeActions.Add(this, [this] { OnEscape(); });
}

void Pause::OnDestroy() {
    buttonBackController->EscapeActions.Remove(this);
    isPauseActive = false;
    SetTime();
}

void Pause::SetTime() {
    world().scheduler.SetTimeScale(isPauseActive ? 0 : 1);
    if (auto* lessons = world().scenes.FindComponent<TutorialCover>())
        lessons->StepAside(isPauseActive);
}

void Pause::OnPause() {
    isPauseActive = !isPauseActive;
    back->SetActive(isPauseActive);
    if (isPauseActive)
        resumeKey =
            buttonBackController->EscapeActions.Add(this, [this] { OnPause(); });  // a lesson holds the key below
    else
        buttonBackController->EscapeActions.Remove(resumeKey);
    SetTime();
    OnPauseClick();
}

void Pause::UnPause() {
    if (isPauseActive)
        OnPause();
}

void Pause::ShowOptions() {
    uiManager->ShowDialogWindow("OptionsWindow", WindowOptions::ClickableBlackout(), TargetDialog::NEW);
}

void Pause::ShowHelp() {
    if (publisher)
        publisher->ShowSupport();
}

void Pause::OnEscape() {
    if (auto* boosters = world().scenes.FindComponent<Boosters>(); boosters && boosters->IsSelectedBooster())
        return boosters->CancelSelected();
    if (auto* game = level->Game(); game && !game->FinalCascadeLaunched())
        flow->OnTryExitGame();
}

}
