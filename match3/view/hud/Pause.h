#pragma once
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Offered.h"
#include "framework/core/Reference.h"
#include "ui/PauseCover.h"

namespace Bramblewick {
class ButtonBackController;
class UiManager;
struct PublisherGeneral;
namespace Match3 {
class LevelFlow;
}
}

namespace Bramblewick::Match3::View {

class MatchLevel;

// Holds the level and shows what can be done meanwhile. The back key goes on when paused, else puts away the booster
// that is in hand, else asks to leave.
class Pause : public BaseBehaviour, public PauseCover {
public:
    void OnPause();  // and on again
    void UnPause();
    bool IsPauseActive() const override { return isPauseActive; }
    Event<> OnPauseClick;

    COMPONENT(Pause, BaseBehaviour, PauseCover)
    REFLECT(buttonPlay, back, buttonResume, buttonExit, buttonOptions, buttonHelp)
protected:
    void OnAwake() override;
    void OnDestroy() override;

private:
    void ShowOptions();
    void ShowHelp();
    void OnEscape();
    void SetTime();
    Engine::Link<Engine::Button> buttonPlay{this}, buttonResume{this}, buttonExit{this}, buttonOptions{this},
        buttonHelp{this};
    Engine::Link<Engine::SceneObject> back{this};  // all that is shown only while paused
    Reference<MatchLevel> level{this};
    Dependency<LevelFlow> flow{this};
    Dependency<UiManager> uiManager{this};
    Dependency<ButtonBackController> buttonBackController{this};
    Offered<PublisherGeneral> publisher{this};
    bool isPauseActive = false;
    int resumeKey = 0;  // what the back key does meanwhile
};

}
