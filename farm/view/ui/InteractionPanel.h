#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Canvas.h"
#include "farm/view/ui/AnimalLevelProgressIndicator.h"
#include "farm/world/FarmViewHandlers.h"
#include <any>

namespace Bramblewick {
namespace Interactions {
class InteractionIcon;
}
namespace SceneObjectPooling {
class SceneObjectPool;
}
namespace Triggers {
class TriggerSystem;
}
}

namespace Bramblewick::Farm::UI {

// Plays one wish: puts its icon into the close-up, shows how far it is, and tells lessons and the animal's panel of
// each stroke. A pause of half a second ends a stroke.
class InteractionPanel : public BaseBehaviour {
public:
    Engine::Event<const std::any&> InteractionStarted;  // a stroke, with its data
    Engine::Event<float> InteractionProgress;           // 0 to 1
    Engine::Event<> InteractionStopped;                 // a pause
    Engine::Event<bool> InteractionFinished;            // true: the wish is played to its end
    Engine::Event<> WishIconPointDown, WishIconPointUp;

    void StartInteraction(AnimalView& animal, Wishes::WishInteractor* interactor);
    void Abandon();  // in the middle: nothing is paid, and the wish goes on from there next time
    void ResetTriggerParameters();
    void OnTap();
    void Show() { UpdateCanvas(true); }
    void Hide() { UpdateCanvas(false); }
    void UpdateCanvas(bool active);
    bool HasInteractor() const { return currentInteractor; }
    bool IsDone() const;  // the last stroke is made, and the animal will grow in a moment
    bool LockToHide() const { return interactionRunning || (HasInteractor() && timeFromLastInteraction < 1); }

    COMPONENT(InteractionPanel, BaseBehaviour)
protected:
    void OnFixedUpdate() override;

private:
    void OnStarted(const std::any& data);
    void OnProgress(float value);
    void OnEnded(bool complete);
    void Finish();
    void ClearIcon();

    Engine::Self<Engine::CanvasGroup> canvasGroup{this};
    Engine::Child<AnimalLevelProgressIndicator> levelIndicator{this, "LevelIndicator"};
    Engine::Link<Engine::SceneObject> wishIconSlot{this};
    Dependency<Triggers::TriggerSystem> triggerSystem{this};
    Dependency<SceneObjectPooling::SceneObjectPool> objectPool{this};

    float timeFromLastInteraction = 0;  // seconds
    bool interactionRunning = false;
    Interactions::InteractionIcon* currentIcon = nullptr;
    Wishes::WishInteractor* currentInteractor = nullptr;
    Engine::Ptr<Engine::SceneObject> currentWishObject;
    Engine::Tween fade;

public:
    REFLECT(wishIconSlot)
};

}
