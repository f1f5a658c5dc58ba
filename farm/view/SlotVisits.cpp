/*
 * Sends idle animals to free slots nearby and leads each visit from the call to the jump back.
 * Process waits for a random time and then calls Invite, which pairs animals with slots and starts
 * a Visit for each pair. Much can change while a Visit waits, so after its waits it checks that
 * the slot still expects this animal from this very call. Dismissing the animal from the slot is
 * therefore enough to end a visit.
 */
#include "farm/view/SlotVisits.h"
#include "engine/anim/Tween.h"
#include "farm/objects/animals/AnimationSequence.h"
#include "farm/objects/buildings/SlotInteractors.h"

namespace Bramblewick::Farm {

using namespace Engine;

namespace {
constexpr float invited = 9, there = 3.4f;  // units from the place
constexpr double patience = 8;              // seconds on the way
constexpr float hop = 0.4f, hopHeight = 0.7f;

// Measures along the ground and leaves out the height: (0, 5, 0) and (3, 0, 4) are 5 apart.
float Distance(Vec3 a, Vec3 b) { return glm::distance(Vec2(a.x, a.z), Vec2(b.x, b.z)); }

// Beside its parent's origin or back on the ground, in one jump.
void Hop(SceneObject& body, Vec3 to) {
    // Works in the parent's space, so callers convert world positions with ToLocal first. Halfway,
    // the body is hopHeight above the middle of both ends.
    const Vec3 from = body.localPosition();
    Tween::Along(body, Path({from, (from + to) * 0.5f + Vec3(0, hopHeight, 0), to}, PathShape::Smooth), hop);
}
}

void SlotVisits::Invite() {
    std::vector<SlotInteractor*> slots;
    for (auto& root : world().scenes.Roots())
        for (auto* slot : root->GetComponentsInChildren<SlotInteractor>())
            if (slot->IsReadyToInteract())
                slots.push_back(slot);
    for (auto* animal : farmView->GetAvailableToMovingAnimals()) {
        if (!animal->IsIdle())
            continue;  // its awakening would never end
        std::vector<SlotInteractor*> near;
        // Whether a slot is free is asked again for each animal, because a visit started earlier
        // in this loop may have taken it.
        std::ranges::copy_if(slots, std::back_inserter(near), [&](auto* slot) {
            return slot->IsFree() && Distance(slot->object().WorldPosition(), animal->Position()) < invited;
        });
        if (!near.empty())
            StartRoutine(Visit(world().random.Pick(near), animal));
    }
}

Routine SlotVisits::Process() {
    while (true) {
        co_await Seconds{Delay.Random(world().random)};
        if (farmView->IsLoaded())
            Invite();
    }
}

Routine SlotVisits::Visit(Ptr<SlotInteractor> slot, Ptr<AnimalView> animal) {
    slot->CallAnimal(*animal);
    // The number of the call is kept as well as the animal. If the same animal were called here
    // again later, comparing animals alone would let the old routine run on beside the new one.
    const int call = slot->Calls();
    auto isExpected = [&] { return slot && animal && slot->Animal() == animal.get() && slot->Calls() == call; };
    const Vec3 goal = slot->place ? slot->place->WorldPosition() : slot->object().WorldPosition();
    animal->MoveToFreePosition(goal);
    const double start = world().scheduler.Now();
    // The way is over only when the animal has stopped and is near enough. One that stops too far
    // off is waited for until patience runs out.
    while (isExpected() && (animal->IsMovementWasStarted() || Distance(animal->Position(), goal) > there)) {
        co_await Seconds{0.2f};
        // Asked again because the wait may have ended the visit; dismissing then could send away
        // somebody else's animal.
        if (isExpected() &&
            (animal->Selected() || animal->Locked() || animal->Sleeping() ||
                world().scheduler.Now() - start > patience))
            slot->DismissAnimal();  // it has something else to do, or can't get there
    }
    if (!isExpected())
        co_return;

    slot->OnAnimalArrivedToInteract();
    auto& body = animal->object();
    // Remembered in world space before the jump, as the spot to return to.
    const Vec3 back = body.WorldPosition();
    const auto* place = slot->place.get();
    Hop(body, place ? body.parent()->ToLocal(place->WorldPosition()) : Vec3(0));
    animal->Rotate(place ? place->LocalAngles() : Vec3(0), hop);
    co_await Seconds{hop};
    if (!isExpected())
        co_return;
    auto isDone = std::make_shared<bool>(false);  // the show may outlast the visit
    auto show = animal->AnimalAnimator()->CreateSequence();
    for (auto motion : slot->motions)
        show->AddAnimation(motion, 1);
    show->SetOnComplete({this, [isDone] { *isDone = true; }});
    show->Play();
    // Also ends when the visit is broken off, so the routine doesn't hang on a show that never
    // completes.
    co_await Until{[&] { return *isDone || !isExpected(); }};
    if (!isExpected())
        co_return;
    animal->ChangeBehaviour(MapObjects::Animals::AnimalBehaviour::Static);
    Hop(body, body.parent()->ToLocal(back));
    co_await Seconds{hop};
    if (isExpected())
        slot->EndInteraction();
}

}
