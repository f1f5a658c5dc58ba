#pragma once
#include "economy/SagaModificator.h"
#include "engine/ui/Widgets.h"
#include "farm/view/ui/PlayMatch3.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Bramblewick {
class Match3ButtonAttention;
class TextInitializer;
class UiManager;
struct TutorialCover;
namespace Match3 {
class Match3GameDesign;
}
}

namespace Bramblewick::Farm::UI {

class FarmPanel;

// Tells the saga's next level, marks a hard one, and starts it.
class PlayMatch3Button : public BaseBehaviour, public PlayMatch3 {
public:
    Event<> OnClick;
    void GoNextLevel();
    void ShowNextLevel();  // comes back with the mark of the next level, as after a lesson, and calls for a tap
    void UpdateHardLevel();

    bool Interactable() const override { return button->interactable; }
    void SetInteractable(bool interactable) override { button->interactable = interactable; }
    void Hide() override { object().SetActive(false); }
    void Show() override { object().SetActive(true); }
    void UpdateData() override;
    bool AllowAttention() const;  // nothing else is to be looked at

    COMPONENT(PlayMatch3Button, BaseBehaviour, PlayMatch3)
    REFLECT(button, levelIndex, hardLevelImage, rewardImage)
protected:
    void OnStart() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    Engine::Link<Engine::Button> button{this};
    Engine::Link<TextInitializer> levelIndex{this};
    Engine::Link<Engine::SceneObject> hardLevelImage{this};
    Engine::Link<Engine::Image> rewardImage{this};
    Engine::Self<Match3ButtonAttention> attention{this};
    const TutorialCover* lessons = nullptr;  // of this scene; perhaps none
    bool forceAllowAttention = false;
    Dependency<SagaModificator> saga{this};
    Dependency<UiManager> uiManager{this};
    Dependency<Match3::Match3GameDesign> design{this};
    Reference<FarmPanel> farmPanel{this};
};

}
