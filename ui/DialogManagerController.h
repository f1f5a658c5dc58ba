#pragma once
#include "framework/core/Core.h"
#include "framework/core/Offered.h"
#include "ui/Dialog.h"
#include "ui/UiTriggers.h"
#include <queue>

namespace Bramblewick {

struct PlatformDialog;
namespace SceneLoading {
class SceneLoader;
}

// The queue of windows: one dialog at a time, first come, first shown. What waits when the scene changes is
// shown in the next one. What can't wait has a dialog of its own, above everything.
class DialogManagerController : public Engine::Object {
public:
    Engine::Event<> onDialogShowingStarted, onAllDialogsClosed;  // once for all that follow each other
    Engine::Event<> onCovered;
    void Show(const std::string& window, WindowOptions options, TargetDialog target);
    bool HasActiveDialogs() const;
    bool CanCoverWindow() const;
    void OnInjected() override;

private:
    void CreateContainerDialogManager();  // in the present scene, unless it has one
    void ShowAbove(const std::string& window, WindowOptions options);
    void BeforeSceneWillLoaded();
    void CheckQueue();
    void ShowNextDialog();
    void Cover(bool byMessage);  // or by the device alone, or by nothing
    void TellTriggers();         // of either dialog: a lesson that waits for a free screen begins under none

    struct DataDialog {
        std::string WindowName;
        WindowOptions Options;
    };
    Engine::Dependency<Lodestar::Core> core{this};
    Engine::Dependency<SceneLoading::SceneLoader> sceneLoader{this};
    Engine::Dependency<DialogManagerSettings> settings{this};
    Offered<UiTriggers> triggers{this};
    Offered<PlatformDialog> device{this};
    Engine::Ptr<DialogManager> stage, stageAbove;  // that one outlives scenes
    std::unique_ptr<Dialog> currentDialog;         // one that has never started between the others
    std::unique_ptr<Dialog> dialogAbove;           // from the first such window on
    std::queue<DataDialog> dataDialogQueue;
    std::vector<DataDialog> waitingAbove;
    bool isProcessAllowed = false;
    bool HadShowedDialogsLastTime = false;
    bool isModal = false;  // as the triggers know it
    bool isCovered = false;
};

}
