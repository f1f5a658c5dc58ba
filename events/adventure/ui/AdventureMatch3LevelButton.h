/*
 * Declares a level button that can be shown, hidden, locked and refreshed through the PlayMatch3
 * interface. Showing and hiding act on the whole scene object, while locking touches the button
 * child alone.
 */
#pragma once
#include "engine/ui/Widgets.h"
#include "farm/view/ui/PlayMatch3.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {
class TextInitializer;
namespace Match3 {
class Match3GameDesign;
}
}

namespace Bramblewick::Events {

class AdventureProgress;

// Tells the adventure's next level, marks a hard one, and starts it. Gone once all are won.
class AdventureMatch3LevelButton : public BaseBehaviour, public Farm::UI::PlayMatch3 {
public:
    // Raised after the level start has been requested, so a listener runs behind StartLevel.
    Engine::Event<> OnClicked;

    bool CanShow() const;
    // Hides as well: once the event is finished, SetActive gets false.
    void ShowIfPossible() { object().SetActive(CanShow()); }
    bool Interactable() const override { return button->interactable; }
    void SetInteractable(bool interactable) override { button->interactable = interactable; }
    void Hide() override { object().SetActive(false); }
    // Doesn't ask CanShow, unlike ShowIfPossible, so it shows the button even when the event is
    // finished.
    void Show() override { object().SetActive(true); }
    void UpdateData() override;

    COMPONENT(AdventureMatch3LevelButton, BaseBehaviour, Farm::UI::PlayMatch3)
    REFLECT(hardLevelImage)
protected:
    void OnStart() override;

private:
    Engine::Child<Engine::Button> button{this};
    Engine::Child<TextInitializer> levelIndex{this, "LevelNumberText"};
    Engine::Link<Engine::SceneObject> hardLevelImage{this};
    Engine::Dependency<AdventureProgress> progress{this};
    Engine::Dependency<Match3::Match3GameDesign> design{this};
};

}
