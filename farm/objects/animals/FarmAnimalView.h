#pragma once
#include "farm/objects/animals/AnimalAnimator.h"
#include "farm/objects/animals/AnimalStates.h"
#include "farm/objects/animals/AnimalView.h"
#include "farm/world/AccessoryGenerator.h"
#include "farm/world/AnimalSettings.h"
#include "farm/world/BuildingSettings.h"
#include "farm/world/FarmSettings.h"
#include "farm/world/FarmViewHandlers.h"
#include "framework/core/Offered.h"
#include "framework/core/Reference.h"
#include "ui/elements/WorldSpaceFX.h"

namespace Bramblewick {
class AdditiveAnimationsManager;
class AnimalSelectionIndicator;
class ScreenSpaceAnimalDialog;
namespace SceneObjectPooling {
class SceneObjectPool;
}
namespace Farm {
namespace Pathfinding {
class PathMover;
}
namespace UI {
class AnimalIndicator;
}
}
}

namespace Bramblewick::Farm::MapObjects::Animals {

// What is heard of an animal; whoever has the farm's sounds offers it.
class AnimalSounds {
public:
    virtual void LoadAnimalConfig(Info::AnimalArchetype kind) = 0;
    virtual void TryToPlayAnimalSound(AnimalView& view, Farm::Animals::AnimalAnimatorState state) = 0;
    virtual void TryToStopAnimalSound(AnimalView& view, Farm::Animals::AnimalAnimatorState state) = 0;

protected:
    ~AnimalSounds() = default;
};

// An animal of the scene. Most that is asked of it becomes an event of its state machine.
class FarmAnimalView : public AnimalView {
public:
    void Init(const Info::AnimalInfo& info, const Settings::FarmArea* area) override;
    void Activate(AnimalController& controller) override;
    void UpdateView() override;

    AnimalController* Controller() const override { return controller.get(); }
    AnimalGraphics* Graphics() const override { return graphics.get(); }
    Farm::Animals::AnimalAnimator* AnimalAnimator() const override;
    Farm::Animals::AnimalAnimatorInteractionBehaviour& Interaction();  // what it does while it is cared for
    AnimalNameBanner* NameBanner() const override { return nameBanner.get(); }
    const Settings::FarmArea* CurrentArea() const override { return currentArea; }
    const Settings::FarmArea* DirectionArea() const override { return directionArea; }
    AnimalStateMachine& StateMachine() { return *stateMachine; }
    Pathfinding::PathMover& SteeringMover() const { return *astarMove; }  // no relation of the component of that name
    AnimalSelectionIndicator& SelectionIndicator() const { return *selectionIndicator; }

    // ---- as the ground sees it ----
    Engine::Vec3 Position() const override { return object().WorldPosition(); }
    float Radius() const override { return radius; }
    float Height() const override;
    int PathTag() const override { return pathTag; }
    const Info::AnimalInfo& Info() const override { return *info; }

    // ---- what it does ----
    bool IsIdle() const override { return stateMachine->IsIdle(); }
    bool Selected() const override { return selected; }
    void SetSelected(bool selected) override;
    void OnAnimalClicked() override { StartAwakening(true); }
    void RunToPosition(Engine::Vec3 position, Callback<> onFinished) override;
    void MoveToRandomPosition() override;
    void MoveToFreePosition(Engine::Vec3 position) override;
    void RunTo(Engine::Vec3 target, Callback<> onFinished) override;
    void Repath() override;
    void Stop() override;
    void ReachPosition();
    void StartSleeping() override;
    void StartAwakening(bool byPlayer);
    void StartHappiness() override;
    void ChangeState(State state) override { currentState = state; }
    void ChangeBehaviour(AnimalBehaviour behaviour, bool instantly = false, Callback<> onChanged = {},
        Callback<> onFinished = {}, Callback<> onKilled = {}, Wishes::Resource resource = {},
        bool forciblyEnter = false, bool instantlyDeferredEnter = false) override;
    Engine::Vec3 GetNewMoveTarget(Engine::Vec3 target);  // a free place there, kept for it
    void MovementStarted(bool strolls);
    void NotifyMovingTo(Engine::Vec3 destination) { OnMovingTo(*this, destination); }

    // ---- close-up and care ----
    void StartZoomIn(Wishes::WishInteractor* interactor) override;
    void StartZoomOut() override;
    void StartInteractions(const std::any& data) override;
    void StartInteraction(const std::any& data) override;
    void FinishInteraction(bool isComplete) override;
    void LookToCamera(bool instantly, bool random, bool simpleZoom) override;
    void Rotate(Engine::Vec3 euler, float time, Callback<> onComplete = {}) override;
    void RunTutorialBehavior(const std::string& text, bool keepOnScreen, Callback<> onComplete) override;
    void Lock() override;
    void UnLock() override;
    bool Locked() const override { return locked; }
    bool IsZoomed() const override { return isZoomed; }
    void SetIsZoomed(bool value) override;
    bool Zoomed() const override { return zoomed; }
    void FadeOut(bool instantly) override;
    void FadeIn(bool instantly) override;
    void CheckSpawnFading();  // tells all below it again whether it is seen
    bool IsInvisible() const override { return isInvisible; }
    SlotInteractor* ActiveSlotInteractor() const override { return activeSlotInteractor; }
    void SetActiveSlotInteractor(SlotInteractor* slot) override { activeSlotInteractor = slot; }

    // ---- what it says and shows ----
    void Say(const std::string& key, float time, bool keepOnScreen, Engine::Vec3 offset = {}) override;
    void SayPhrase(const std::string& textKey, Callback<> onFinish) override;
    void CanNotSayPhrase() override;
    void TryToSayPhrase(Info::AnimalType type, PhraseType phrase, Callback<> onFinish = {}) override;
    void TryToSayPhraseAfterDelay(Info::AnimalType type, PhraseType phrase, Callback<> onFinish, float delay) override;
    void HideBubble() override;
    UI::AnimalDialog& Dialog() override;
    bool IsBubbleShowing() const override { return currentBubble != Bubble::None; }
    void ShowWishIndicator();
    void HideWishIndicator();
    void UpdateWish();
    void ChangeIndicatorVisible(bool visible) override;
    void ShowSelection(bool shown) override;
    void PlayParticle(const std::string& name, float time = 0) override;
    void PlayParticleAtPosition(const std::string& name, Engine::Vec3 position) override;
    void StopParticle(const std::string& name) override;
    void PlayAdditiveAnimation(const std::string& name);
    void StopAdditiveAnimation(const std::string& name);
    void SetShadowEnabled(bool enabled) override;
    void NotifyWishMet() override;
    void NotifyAnimalFed() override { AnimalFed(*this); }

    bool Sleeping() const override { return sleeping; }
    void SetSleeping(bool value) { sleeping = value; }
    // A walk that was stopped and isn't held by a lock is over: the next stroll may begin.
    bool IsMovementWasStarted() const override {
        return isMovementWasStarted && (locked || stateMachine->IsOnItsWay());
    }
    bool OccupyRandomMovement() const override {
        return occupyRandomMovement && isMovementWasStarted == IsMovementWasStarted();
    }
    void SetPathTag(int tag) override;
    Wishes::Resource CurrentResource() const override { return currentResource; }

    // ---- a bubble over it ----
    Engine::SceneObject& BubbleAnchor() override { return object(); }
    void InitRewardDialog(WishRewardDialog& dialog) override;

    COMPONENT(FarmAnimalView, AnimalView)
    REFLECT(WishFXKey, WishFXDuration)
protected:
    void OnDestroy() override;

private:
    void InitAnimalProperties();
    void UpdateIndicator();
    void CreateLabels();
    void TryToShowWishIndicator();
    void TellFading(bool fadesIn, bool instantly);
    void Raise(AnimalStateMachineEvent event, const std::any& args) { stateMachine->EventHandler(event, args); }

    Reference<ScreenSpaceAnimalDialog> animalDialog{this};
    Reference<Terrain::AnimalGrid> terrain{this};
    Reference<FarmViewMiscHandler> farmViewAreas{this};
    Dependency<Settings::FarmObjectSettings> templateContainer{this};
    Dependency<SceneObjectPooling::SceneObjectPool> objectPool{this};
    Dependency<Settings::FarmAnimalSettings> farmAnimalSettings{this};
    Dependency<FarmSettingsAdapter> farmSettings{this};
    Offered<AccessoryGenerator> accessoryGenerator{this};
    Reference<AnimalSounds> sounds{this};
    Engine::Self<Pathfinding::PathMover> astarMove{this};
    Engine::Child<WorldSpaceFX> particles{this, "FX"};
    Engine::Child<AdditiveAnimationsManager> additiveAnimations{this, "additive_anims"};
    std::string WishFXKey = "hearts";
    float WishFXDuration = 5;

    Farm::Animals::AnimalAnimatorInteractionBehaviourProxy noInteraction;  // while it has no body
    const Info::AnimalInfo* info = nullptr;
    Engine::Ptr<AnimalController> controller;
    Settings::FarmAnimalSettingsItem::Level* levelData = nullptr;
    Engine::Ptr<AnimalGraphics> graphics;
    std::unique_ptr<AnimalStateMachine> stateMachine;
    Engine::Ptr<AnimalNameBanner> nameBanner;
    Engine::Ptr<UI::AnimalIndicator> indicator;
    Engine::Ptr<UI::AnimalDialog> dialog;
    Engine::Ptr<AnimalSelectionIndicator> selectionIndicator;
    const Settings::FarmArea *currentArea = nullptr, *directionArea = nullptr;
    SlotInteractor* activeSlotInteractor = nullptr;
    Engine::Vec3 currentMovingPosition{0};
    Engine::Tween turning;
    Bubble currentBubble = Bubble::None;
    State currentState = State::Static;
    Wishes::Resource currentResource{};
    float radius = 1.6f;
    int pathTag = 1;
    bool selected = false, zoomed = false, isZoomed = false, locked = false, sleeping = false;
    bool isInvisible = false, wantsInvisible = false;  // as it is, and as it was last asked to be
    bool isMovementWasStarted = false, occupyRandomMovement = false;
};

}
