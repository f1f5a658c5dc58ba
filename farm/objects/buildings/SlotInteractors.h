#pragma once
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "farm/objects/animals/AnimalView.h"
#include "farm/world/Point.h"
#include "framework/core/SceneObjectPool.h"
#include "ui/elements/WorldSpaceFX.h"

// Places on a building's model where one animal at a time does something with the building.
namespace Bramblewick::Farm::MapObjects::Buildings::SlotInteractors {

using Animals::AnimalView;

// Whoever sends the animal calls it first, then says that it has arrived; it goes its own way again at EndInteraction.
class SlotInteractor : public BaseBehaviour {
public:
    enum class State { WaitAnimal, Interact, Release };
    Engine::Event<> OnInteractionStarted, OnInteractionEnded;
    State CurrentState = State::Release;
    std::vector<Farm::Animals::AnimalAnimatorState> motions;  // what it does there, one after the other
    Engine::Link<Engine::SceneObject> place{this};  // where it stands, turned like that; none: where Interact puts it

    bool IsFree() const { return !animal; }
    AnimalView* Animal() const { return animal.get(); }
    int Calls() const { return calls; }              // so far: tells one visit from the next of the same animal
    Point CellOffset() const { return cellOffset; }  // from its building

    virtual bool IsReadyToInteract() const { return IsFree(); }
    virtual void Init() {}
    virtual void CallAnimal(AnimalView& called);
    void DismissAnimal();  // one that is still on its way
    void OnAnimalArrivedToInteract();
    virtual void Interact();
    virtual void EndInteraction();
    virtual void OnStartMoveBuilding() { FreeAnimal(); }
    virtual void OnEndMoveBuilding() {}
    virtual void OnRemoveBuilding();
    virtual void FreeAnimal() { EndInteraction(); }
    void LetGo() { CurrentState == State::WaitAnimal ? DismissAnimal() : FreeAnimal(); }  // somebody needs the animal
    COMPONENT(SlotInteractor, BaseBehaviour)
    REFLECT(cellOffset, motions, place)
protected:
    void OnStart() override { Init(); }

private:
    Point cellOffset;
    Engine::Ptr<AnimalView> animal;
    int calls = 0;
    Engine::Vec3 ground{0};  // where it stood before
    Engine::Ptr<Engine::SceneObject> animalParent;
};

// A heap of food that shrinks with each meal.
class FeederSlotInteractor : public SlotInteractor {
public:
    int FoodCount = 0;
    // ---- set by the model ----
    Engine::Link<Engine::SceneObject> shootTransform{this}, foodObject{this};  // where it is thrown in; the heap
    Engine::Link<WorldSpaceFX> worldSpaceFx{this};
    float timeForShot = 1;  // seconds

    bool IsReadyToInteract() const override { return IsFree() && FoodCount > 0; }
    void Init() override;
    void Interact() override;
    void FreeAnimal() override;
    void ShootFood(const Engine::Template& food, Callback<> onComplete);  // thrown in from outside
    void AddFood();
    void RemoveFood();
    COMPONENT(FeederSlotInteractor, SlotInteractor)
    REFLECT(shootTransform, timeForShot, foodObject, worldSpaceFx)
private:
    void Land(const Callback<>& onComplete);
    void RemoveFoodInFlight();
    void ResizeFood(bool isAdding);
    Dependency<SceneObjectPool> pool{this};
    Engine::Tween resize;
    Engine::Ptr<Engine::SceneObject> foodShootObject;
};

// The animal rides on a moving part of the pond.
class PondSlotInteractor : public SlotInteractor {
public:
    void Init() override;
    void Interact() override;
    void EndInteraction() override;
    void SetAnimalShadow(bool shown);
    void PlaySplash() { FX->Play("splash"); }
    void PlaySplashEnd() { FX->Play("splash_end"); }
    COMPONENT(PondSlotInteractor, SlotInteractor)
    REFLECT(poolAnimator, poolBoneTransform, FX)
private:
    Engine::Link<Engine::Animator> poolAnimator{this};
    Engine::Link<Engine::SceneObject> poolBoneTransform{this};
    Engine::Link<WorldSpaceFX> FX{this};
};

// Beside the pond's animator: passes on what its clip calls.
class PoolBoneEventsHandler : public Engine::Component, public Engine::IAnimationEvents {
public:
    void OnAnimationEvent(const std::string& name, const std::string& argument) override;
    COMPONENT(PoolBoneEventsHandler, Engine::Component, Engine::IAnimationEvents)
private:
    Engine::Parent<PondSlotInteractor> poolSlot{this};
};

class BushSlotInteractor : public SlotInteractor {  // butterflies fly up
public:
    void Init() override;
    void Interact() override;
    COMPONENT(BushSlotInteractor, SlotInteractor)
    REFLECT(FX)
private:
    Engine::Link<WorldSpaceFX> FX{this};
};

class FlatPotSlotInteractor : public SlotInteractor {  // it stands among flowers
public:
    void Interact() override;
    COMPONENT(FlatPotSlotInteractor, SlotInteractor)
};

}
