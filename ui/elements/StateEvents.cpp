/*
 * Passes an animator's state events on to the handlers among the components of chosen objects. The
 * three handler methods all go through Tell, which differs only in the interface it looks for. It
 * works on copies of its lists, so handlers may change the scene while they are being told.
 */
#include "ui/elements/StateEvents.h"
#include <algorithm>

namespace Bramblewick {

using namespace Engine;

void StateReporterEventBroadcaster::AddObjectBroadcastTo(SceneObject& object) {
    bool known = std::ranges::any_of(objectsBroadcastTo, [&](auto& link) { return link.get() == &object; });
    if (!known && std::ranges::find(added, &object, &Ptr<SceneObject>::get) == added.end())
        added.push_back(&object);
}

// Objects set by the template stay. A round already under way still tells the removed one, as it
// runs over its copy.
void StateReporterEventBroadcaster::RemoveObjectBroadcastTo(const SceneObject& object) { std::erase(added, &object); }

template <class T> void StateReporterEventBroadcaster::Tell(void (T::*call)(int), int nameHash) {
    std::vector<Ptr<SceneObject>> all;  // a handler may end any of them, or add one
    for (auto& link : objectsBroadcastTo)
        all.push_back(link.get());
    all.insert(all.end(), added.begin(), added.end());
    for (auto& object : all) {
        if (!object)
            continue;
        // Gathered before the first call, since a handler may end components of this object; the
        // Ptr is then null and its handler is skipped.
        std::vector<std::pair<Ptr<Component>, T*>> handlers;
        for (auto& part : object->components())
            if (auto* handler = static_cast<T*>(part->As(&typeId<T>)))
                handlers.push_back({part.get(), handler});
        for (auto& [alive, handler] : handlers)
            if (alive)
                (handler->*call)(nameHash);
    }
}

void StateReporterEventBroadcaster::OnStateEntered(int nameHash) {
    Tell(&IStateEnterHandler::OnStateEntered, nameHash);
}
void StateReporterEventBroadcaster::OnStateExited(int nameHash) { Tell(&IStateExitHandler::OnStateExited, nameHash); }
void StateReporterEventBroadcaster::OnStateFinished(int nameHash) {
    Tell(&IStateFinishedHandler::OnStateFinished, nameHash);
}

}
