#pragma once
#include "engine/base/TypeId.h"
#include "framework/core/Names.h"
#include <map>

namespace Bramblewick {

// A bag with one object for each type. It owns none of them.
class ComponentContainer {
public:
    virtual ~ComponentContainer() = default;
    template<class T> T* AddComponent(T* component) { return static_cast<T*>(Add(&Engine::typeId<T>, component)); }       // nullptr when there is one already
    template<class T> T* GetComponent() const { return static_cast<T*>(Get(&Engine::typeId<T>)); }
    virtual void RemoveComponent(const void* object) = 0;       // the pointer with which it was added
protected:
    virtual void* Add(Key type, void* component) = 0;
    virtual void* Get(Key type) const = 0;
};

class DictComponentContainer : public ComponentContainer {
public:
    void RemoveComponent(const void* object) override { std::erase_if(components, [object](auto& entry) { return entry.second == object; }); }
protected:
    void* Add(Key type, void* component) override { return components.emplace(type, component).second ? component : nullptr; }
    void* Get(Key type) const override { auto found = components.find(type); return found == components.end() ? nullptr : found->second; }
private:
    std::map<Key, void*> components;
};

struct StubComponentContainer : ComponentContainer {            // holds nothing
    void RemoveComponent(const void*) override {}
protected:
    void* Add(Key, void*) override { return nullptr; }
    void* Get(Key) const override { return nullptr; }
};

}
