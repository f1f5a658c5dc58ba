#pragma once
#include "engine/base/TypeId.h"
#include "framework/core/Names.h"
#include <vector>

namespace Bramblewick {

// A bag with one object for each type. It owns none of them.
class ComponentContainer {
public:
    virtual ~ComponentContainer() = default;
    template <class T> T* AddComponent(T* component) {  // nullptr when there is one already
        return static_cast<T*>(Add(&Engine::typeId<T>, component));
    }
    template <class T> T* GetComponent() const { return static_cast<T*>(Get(&Engine::typeId<T>)); }
    virtual void RemoveComponent(const void* object) = 0;  // the pointer with which it was added
protected:
    virtual void* Add(Key type, void* component) = 0;
    virtual void* Get(Key type) const = 0;
};

class DictComponentContainer : public ComponentContainer {
public:
    void RemoveComponent(const void* object) override {  // only the latest of its types
        for (auto i = components.size(); i--;)
            if (components[i].second == object) {
                components.erase(components.begin() + std::ptrdiff_t(i));
                return;
            }
    }

protected:
    void* Add(Key type, void* component) override {
        if (Get(type))
            return nullptr;
        components.emplace_back(type, component);
        return component;
    }
    void* Get(Key type) const override {
        for (auto& [key, component] : components)
            if (key == type)
                return component;
        return nullptr;
    }

private:
    std::vector<std::pair<Key, void*>> components;
};

struct StubComponentContainer : ComponentContainer {  // holds nothing
    void RemoveComponent(const void*) override {}

protected:
    void* Add(Key, void*) override { return nullptr; }
    void* Get(Key) const override { return nullptr; }
};

}
