#pragma once
#include "farm/world/AnimatorStates.h"
#include "farm/world/terrain/GridObjects.h"
#include "farm/world/Wish.h"
#include "framework/core/BaseBehaviour.h"
#include "ui/ScreenSpaceDialog.h"
#include <any>

namespace Bramblewick::Farm {
namespace Settings {
struct FarmArea;
}
namespace Animals {
class AnimalAnimator;
}
namespace UI {
class AnimalDialog;
}

namespace MapObjects::Buildings::SlotInteractors {
class SlotInteractor;
}
namespace MapObjects::Animals {

using Buildings::SlotInteractors::SlotInteractor;
class AnimalGraphics;
class AnimalNameBanner;
enum class PhraseType : std::int32_t;

// One animal on the farm: whatever others want of it, they ask here. Requests may be dropped, such as a walk while it
// sleeps: what it does is decided by its state.
class AnimalView : public BaseBehaviour, public Terrain::GridAnimal, public BubbleOwner {
public:
    enum class Bubble { None, Text, WishIcon, WishDescription };
    enum class State { Static, Waiting, Moving };

    Engine::Event<AnimalView&, int> WishMet;
    Engine::Event<AnimalView&> AnimalFed, AnimalInteracted;
    Engine::Event<AnimalView&, Engine::Vec3> OnMovingTo;
    Engine::Event<AnimalView&, Info::AnimalType, PhraseType, Callback<>> AnimalTryToSay;

    // ---- set-up, in this order ----
    virtual void Init(const Info::AnimalInfo& info, const Settings::FarmArea* area) = 0;
    virtual void Activate(AnimalController& controller) = 0;
    virtual void UpdateView() = 0;  // its body for its present level

    virtual AnimalController* Controller() const = 0;
    virtual AnimalGraphics* Graphics() const = 0;
    virtual Farm::Animals::AnimalAnimator* AnimalAnimator() const = 0;
    virtual AnimalNameBanner* NameBanner() const = 0;
    virtual const Settings::FarmArea* CurrentArea() const = 0;
    virtual const Settings::FarmArea* DirectionArea() const = 0;  // where it strolls to; nullptr: nowhere

    // ---- what it does ----
    virtual bool IsIdle() const = 0;  // it stands about: whatever it is asked for can begin at once
    virtual bool Selected() const = 0;
    virtual void SetSelected(bool selected) = 0;
    virtual void OnAnimalClicked() = 0;  // wakes it
    virtual void RunToPosition(Engine::Vec3 position, Callback<> onFinished) = 0;
    virtual void MoveToRandomPosition() = 0;  // a stroll
    virtual void MoveToFreePosition(Engine::Vec3 position) = 0;
    virtual void RunTo(Engine::Vec3 target, Callback<> onFinished) = 0;  // also when it only stands
    virtual void Repath() = 0;
    virtual void Stop() = 0;
    virtual void StartSleeping() = 0;
    virtual void StartHappiness() = 0;
    virtual void ChangeState(State state) = 0;
    virtual void ChangeBehaviour(AnimalBehaviour behaviour, bool instantly = false, Callback<> onChanged = {},
        Callback<> onFinished = {}, Callback<> onKilled = {}, Wishes::Resource resource = {},
        bool forciblyEnter = false, bool instantlyDeferredEnter = false) = 0;

    // ---- close-up and care ----
    virtual void StartZoomIn(Wishes::WishInteractor* interactor) = 0;
    virtual void StartZoomOut() = 0;
    virtual void StartInteractions(const std::any& data) = 0;
    virtual void StartInteraction(const std::any& data) = 0;
    virtual void FinishInteraction(bool isComplete) = 0;  // true: care is done, false: one stroke of it
    virtual void LookToCamera(bool instantly, bool random, bool simpleZoom) = 0;
    virtual void Rotate(Engine::Vec3 euler, float time, Callback<> onComplete = {}) = 0;
    virtual void RunTutorialBehavior(const std::string& text, bool keepOnScreen, Callback<> onComplete) = 0;
    virtual void Lock() = 0;  // it doesn't move by itself
    virtual void UnLock() = 0;
    virtual bool Locked() const = 0;
    virtual bool IsZoomed() const = 0;  // the camera is locked on it: from the flight there to the flight back
    virtual void SetIsZoomed(bool zoomed) = 0;
    virtual bool Zoomed() const = 0;  // it behaves as in a close-up: between StartZoomIn and StartZoomOut
    virtual void FadeOut(bool instantly) = 0;
    virtual void FadeIn(bool instantly) = 0;
    virtual bool IsInvisible() const = 0;
    virtual SlotInteractor* ActiveSlotInteractor() const = 0;  // the place on a building that holds it
    virtual void SetActiveSlotInteractor(SlotInteractor* slot) = 0;

    // ---- what it says and shows ----
    virtual void Say(const std::string& key, float time, bool keepOnScreen, Engine::Vec3 offset = {}) = 0;
    virtual void SayPhrase(const std::string& textKey, Callback<> onFinish) = 0;
    virtual void CanNotSayPhrase() = 0;
    virtual void TryToSayPhrase(Info::AnimalType type, PhraseType phrase, Callback<> onFinish = {}) = 0;
    virtual void TryToSayPhraseAfterDelay(
        Info::AnimalType type, PhraseType phrase, Callback<> onFinish, float delay) = 0;
    virtual void HideBubble() = 0;
    virtual UI::AnimalDialog& Dialog() = 0;  // a bubble of its own, whatever the others say meanwhile
    virtual bool IsBubbleShowing() const = 0;
    virtual void ChangeIndicatorVisible(bool visible) = 0;
    virtual void ShowSelection(bool shown) = 0;                              // the ring below it
    virtual void PlayParticle(const std::string& name, float time = 0) = 0;  // 0: to its own end
    virtual void PlayParticleAtPosition(const std::string& name, Engine::Vec3 position) = 0;
    virtual void StopParticle(const std::string& name) = 0;
    virtual void SetShadowEnabled(bool enabled) = 0;
    virtual void NotifyWishMet() = 0;
    virtual void NotifyAnimalFed() = 0;

    // ---- for those who choose who strolls ----
    virtual bool Sleeping() const = 0;
    virtual bool IsMovementWasStarted() const = 0;
    virtual bool OccupyRandomMovement() const = 0;
    virtual void SetPathTag(int tag) = 0;
    virtual Wishes::Resource CurrentResource() const = 0;

    COMPONENT(AnimalView, BaseBehaviour, BubbleOwner)
};

}
}
