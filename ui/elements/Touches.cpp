/*
 * Turns the engine's pointers into touch records and finds the objects under them. A provider
 * rebuilds its list in each Update by comparing the pointers with what it kept from the frame
 * before. Input3D updates its provider first, casts a ray for each touch, links the hits to its
 * own last list and, if asked, tells the objects' catchers.
 */
#include "ui/elements/Touches.h"
#include <algorithm>

namespace Lodestar {

using namespace Engine;

void MouseTouchProvider::Update() {
    touches.clear();
    auto& pointers = world.FindService<Input>()->Pointers();
    auto mouse = std::ranges::find_if(pointers, [](auto& pointer) { return pointer->id == 0; });
    if (mouse == pointers.end())
        return;
    auto& pointer = **mouse;
    bool held = pointer.pressTime >= 0 && pointer.button == 0;
    // A click gives a first record when pressed, plain ones while held, and a last one in the
    // frame after release, when held is false but clicked still true.
    if (!held && !clicked)
        return;
    double now = world.scheduler.Now();
    Touch touch{.Id = 1, .Position = pointer.position};
    touch.TouchFirstFrame = held && !clicked;
    touch.TouchLastFrame = !held;
    // A first record keeps 0, since the stored time belongs to an earlier click.
    if (!touch.TouchFirstFrame)
        touch.DeltaTime = float(now - prevMouseClickTime);
    if (held && clicked)
        touch.DeltaPosition = touch.Position - prevMouseClick;
    touches.push_back(touch);
    clicked = held;
    prevMouseClick = touch.Position;
    prevMouseClickTime = now;
}

void EngineTouchProvider::Update() {
    touches.clear();
    auto before = std::exchange(held, {});
    for (auto& pointer : world.FindService<Input>()->Pointers()) {
        if (pointer->pressTime < 0)
            continue;
        auto old = before.find(pointer->id);
        bool first = old == before.end();
        touches.push_back({pointer->id, pointer->position, first ? Vec2(0) : pointer->position - old->second,
            first ? 0 : world.scheduler.DeltaTime(), first, false});
        held[pointer->id] = pointer->position;
        // What is left in the map after the loop are the fingers that were lifted; they get a last
        // record at their last known place.
        before.erase(pointer->id);
    }
    for (auto& [id, position] : before)
        touches.push_back({id, position, Vec2(0), world.scheduler.DeltaTime(), false, true});
}

Input3D::Input3D(World& w, std::unique_ptr<ITouchProvider> p)
    : world(w), provider(p ? std::move(p) : std::make_unique<MouseTouchProvider>(w)) {}

void Input3D::Update() {
    provider->Update();
    std::vector<Touch3D> now;
    for (auto& touch : provider->Touches())
        for (auto& hit : world.FindService<Input>()->RaycastAll(touch.Position)) {
            // Searches the previous frame's list by the touch's number, not by object: sliding
            // from one object to another is no first frame.
            auto before =
                std::ranges::find_if(touches, [&](const Touch3D& other) { return other.Touch2D.Id == touch.Id; });
            bool first = before == touches.end();
            now.push_back({touch, first ? std::nullopt : std::optional(before->Touch2D), hit, first,
                !first && touch.TouchLastFrame});
        }
    touches = std::move(now);
    if (!NotifyTouchedObjects)
        return;
    // Runs over a copy, so a catcher that calls Update doesn't change the list under the loop.
    for (auto touch : std::vector(touches)) {
        if (!touch.Hit.object)
            continue;
        std::vector<std::pair<Ptr<Component>, IInputCatcher*>> catchers;
        for (auto& part : touch.Hit.object->components())
            if (auto* catcher = static_cast<IInputCatcher*>(part->As(&typeId<IInputCatcher>)))
                catchers.push_back({part.get(), catcher});
        // An earlier catcher may have ended a later one; its Ptr is then empty.
        for (auto& [alive, catcher] : catchers)
            if (alive)
                catcher->WasHit(touch);
    }
}

}
