#include "farm/objects/buildings/SlotInteractors.h"
#include "framework/core/Tools.h"

namespace Bramblewick::Farm::MapObjects::Buildings::SlotInteractors {

using Engine::SceneObject;

// ---- any place ----
void SlotInteractor::CallAnimal(AnimalView& called) {
    CurrentState = State::WaitAnimal;
    animal = &called;
    ++calls;
    called.SetActiveSlotInteractor(this);
}

void SlotInteractor::DismissAnimal() {
    if (CurrentState == State::WaitAnimal && animal)
        std::exchange(animal, nullptr)->SetActiveSlotInteractor(nullptr);
}

void SlotInteractor::OnAnimalArrivedToInteract() {
    if (!animal)
        return;
    animal->Lock();
    Interact();
}

void SlotInteractor::Interact() {
    if (!animal)
        return;
    Engine::Tween::KillAll(object(), true);  // just paid for, it may still grow: the animal is not to grow with it
    animalParent = animal->object().parent();
    ground = animal->Position();
    animal->object().SetParent(&object(), true);
    CurrentState = State::Interact;
    OnInteractionStarted();
}

void SlotInteractor::EndInteraction() {
    Engine::Ptr<AnimalView> leaving = std::exchange(animal, nullptr);
    if (!leaving)
        return;
    auto& body = leaving->object();
    Engine::Tween::KillAll(body);  // it may be in the midst of a jump
    if (animalParent) {
        body.SetParent(animalParent.get(), true);
        body.SetWorldPosition(ground);
    }
    animalParent = nullptr;
    body.SetLocalAngles({0, body.LocalAngles().y, 0});
    body.SetLocalScale(Engine::Vec3(1));
    leaving->SetActiveSlotInteractor(nullptr);
    leaving->UnLock();
    leaving->MoveToRandomPosition();
    OnInteractionEnded();
}

void SlotInteractor::OnRemoveBuilding() {
    StopAllRoutines();
    EndInteraction();
}

// ---- feeder ----
void FeederSlotInteractor::Init() {
    FoodCount = 0;
    worldSpaceFx->Init();
    foodObject->SetLocalScale(Engine::Vec3(0));
}

void FeederSlotInteractor::Interact() {
    SlotInteractor::Interact();
    RemoveFood();
}

void FeederSlotInteractor::FreeAnimal() {
    RemoveFoodInFlight();
    EndInteraction();
}

void FeederSlotInteractor::ShootFood(const Engine::Template& food, Callback<> onComplete) {
    RemoveFoodInFlight();
    auto* thrown = pool->Get(food.object->name, food, shootTransform.get());
    thrown->SetLocalScale(Engine::Vec3(1));
    thrown->SetLocalPosition({});
    thrown->SetLocalAngles({});
    Tools::SetLayerRecursively(*thrown, 9);
    thrown->SetActive(true);
    foodShootObject = thrown;
    DoAfterDelay(timeForShot, [this, done = std::move(onComplete)] { Land(done); });
}

void FeederSlotInteractor::Land(const Callback<>& onComplete) {
    const Callback<> done = onComplete;  // the routine that holds it ends here
    AddFood();
    StopAllRoutines();
    RemoveFoodInFlight();
    done();
}

void FeederSlotInteractor::RemoveFoodInFlight() {
    if (foodShootObject)
        pool->Put(*foodShootObject);
    foodShootObject = nullptr;
}

void FeederSlotInteractor::AddFood() {
    ++FoodCount;
    ResizeFood(true);
    worldSpaceFx->Emit("hay", 25);
}

void FeederSlotInteractor::RemoveFood() {
    --FoodCount;
    ResizeFood(false);
}

// One portion shows the heap at its own size; each further one makes it a fifth larger.
void FeederSlotInteractor::ResizeFood(bool isAdding) {
    resize.Kill();
    const float size = FoodCount < 1 ? 0 : 1 + 0.2f * float(FoodCount - 1);
    if (isAdding && FoodCount == 1)
        foodObject->SetLocalScale(Engine::Vec3(size));
    else
        resize = Engine::Tween::ScaleTo(*foodObject, size, 0.3f);
}

// ---- pond ----
void PondSlotInteractor::Init() { FX->Init(); }

void PondSlotInteractor::Interact() {
    if (!Animal())
        return;
    SlotInteractor::Interact();
    Animal()->object().SetParent(poolBoneTransform.get(), true);
    poolAnimator->Play("Pool");
}

void PondSlotInteractor::EndInteraction() {
    if (Animal() && CurrentState == State::Interact)
        poolAnimator->Play("Static");
    SetAnimalShadow(true);  // it may leave in the middle of a dive
    SlotInteractor::EndInteraction();
}

void PondSlotInteractor::SetAnimalShadow(bool shown) {
    if (Animal())
        Animal()->SetShadowEnabled(shown);
}

void PoolBoneEventsHandler::OnAnimationEvent(const std::string& name, const std::string&) {
    auto* slot = poolSlot.get();
    if (!slot)
        return;
    if (name == "OnHideShadow" || name == "OnShowShadow")
        slot->SetAnimalShadow(name == "OnShowShadow");
    else if (name == "OnEnterToWater")
        slot->PlaySplash();
    else if (name == "OnExitFromWater")
        slot->PlaySplashEnd();
}

// ---- bush and pot ----
void BushSlotInteractor::Init() { FX->Init(); }

void BushSlotInteractor::Interact() {
    SlotInteractor::Interact();
    FX->Play("butterfly", 5);
}

void FlatPotSlotInteractor::Interact() {
    if (Animal())
        Animal()->PlayParticle("flowerpot", 7);
    SlotInteractor::Interact();
}

}
