#pragma once
#include "engine/input/Pointer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

// For whoever passes pointer events on to another object.
namespace Engine {

// The object that hears of I: this one or the nearest above it; nullptr when there is none.
template <class I> SceneObject* FindHandler(SceneObject* from) {
    for (; from; from = from->parent())
        for (auto& component : from->components())
            if (component->IsActiveAndEnabled() && component->As(&typeId<I>))
                return from;
    return nullptr;
}

// Tells all components of the object that hear of I. nullptr: nobody.
template <class I> void Tell(SceneObject* to, void (I::*call)(PointerEvent&), PointerEvent& event) {
    if (!to)
        return;
    std::vector<Ptr<Component>> listeners;  // a handler may take components or the object away
    for (auto& component : to->components())
        if (component->IsActiveAndEnabled() && component->As(&typeId<I>))
            listeners.push_back(component.get());
    for (auto& listener : listeners)
        if (listener)
            Guard(
                listener->world(), "pointer event", [&] { (static_cast<I*>(listener->As(&typeId<I>))->*call)(event); });
}

}
