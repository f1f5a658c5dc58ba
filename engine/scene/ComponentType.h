#pragma once
#include "engine/base/Reflect.h"
#include <map>
#include <memory>
#include <string>

namespace Engine {

class Component;

// What the engine knows of a class of components: how to make one and which members data may set.
struct ComponentType {
    ComponentType(Key key, void (*describe)(ComponentType&));
    ~ComponentType();

    Key key;
    std::string_view name;  // "SystemWindow", as scenes and templates write it
    std::unique_ptr<Component> (*make)() = nullptr;
    std::vector<Member> members;                                      // relative to the Component base of an object
    std::vector<Member> linkHolders;                                  // lists and records with links in them
    bool updates = false, lateUpdates = false, fixedUpdates = false;  // which hooks it has
    const Member* Find(std::string_view member) const;
};

template <class T> const ComponentType& ComponentTypeOf();  // engine/scene/Component.h

class ComponentTypes {
public:
    template <class T> void Add() { Add(ComponentTypeOf<T>()); }
    void Add(const ComponentType& type);  // a second class of the same short name is refused
    const ComponentType* Find(std::string_view name) const;

private:
    std::map<std::string_view, const ComponentType*> types;
};

}
