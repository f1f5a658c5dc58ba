#include "ui/DefaultUiManager.h"
#include "engine/scene/SceneManager.h"
#include "ui/elements/PopupText.h"
#include "ui/EventInterceptionOverlay.h"
#include "ui/TutorialCover.h"

namespace Bramblewick {

void DefaultUiManager::OnInjected() {
    dialogs->onDialogShowingStarted.Add(this, [this] { onDialogShowingStarted(); });
    dialogs->onAllDialogsClosed.Add(this, [this] { onAllDialogsClosed(); });
    dialogs->onCovered.Add(this, [this] { onCovered(); });
}

void DefaultUiManager::ShowDialogWindow(const std::string& name, WindowOptions options, TargetDialog target) {
    dialogs->Show(name, std::move(options), target);
}

void DefaultUiManager::ShowSystemWindow(WindowOptions options, TargetDialog target) {
    dialogs->Show("SystemWindow", std::move(options), target);
}

void DefaultUiManager::ShowExitGameWindow() {
    auto* show = world().scenes.FindComponent<EventInterceptionOverlay>();  // takes the fingers that would answer
    if (IsShowingTutorial() || HasActiveDialogs() || (show && show->IsShowing()))
        return;
    dialogs->Show("ExitGameWindow", {.CloseOnClick = true, .OnSubmitCallback = {this, [this] { world().Quit(); }}},
        TargetDialog::NEW);
}

void DefaultUiManager::ShowNotEnoughResourceWindow(Callback<> onContinue, Callback<> onClose) {
    dialogs->Show("NotEnoughResourceWindow",
        {.CloseOnClick = true, .OnSubmitCallback = std::move(onContinue), .OnCancelCallback = std::move(onClose)},
        TargetDialog::NEW);
}

void DefaultUiManager::ShowTextPopup(const PopupData& data) { PopupText::Show(world(), *pool, data); }

bool DefaultUiManager::IsShowingTutorial() const {
    auto* cover = world().scenes.FindComponent<TutorialCover>();
    return cover && cover->IsShowing();
}

}
