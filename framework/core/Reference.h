#pragma once
#include "framework/core/Container.h"

namespace Lodestar {

// The lazy value behind the Reference fields of one registered class. Forgotten after each scene unload.
class SharedReference : public Engine::Object {
public:
    void* Value();  // as the registered class; nullptr when a scene object isn't there
protected:
    virtual void CreateValue() = 0;  // sets `value` before it fills the object, whose collaborators may read it
    virtual void ResetValue() {}
    void* value = nullptr;

private:
    bool created = false;
    virtual bool StillThere() const { return true; }
};

struct ReferenceOffer {
    SharedReference* shared;
    EngineDI::Cast cast;
};

// A field for what belongs to a scene: Reference<FarmCamera> camera{this}. Made, loaded or found when it is first read,
// and again in the next scene. T may be only declared.
template <class T> class Reference : public Engine::Field {
public:
    explicit Reference(Engine::Object* owner, const char* name = nullptr)
        : Field(owner, Kind::Dependency, &Engine::typeId<Reference>, name) {}
    void Set(void* v) override { offer = static_cast<const ReferenceOffer*>(v); }
    T* get() const {  // nullptr when there is none in this scene
        void* found = offer ? offer->shared->Value() : nullptr;
        return found ? static_cast<T*>(offer->cast(found)) : nullptr;
    }
    T* Value() const { return get(); }
    T* operator->() const {
        if (T* found = get())
            return found;
        throw EngineDI::ContainerException("There is no " + Engine::typeId<T>.FullName() + " in this scene");
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return get(); }

private:
    const ReferenceOffer* offer = nullptr;
};

}

namespace EngineDI {

// "Name", "/Root/Child", "Panel/*/Title": the first object of that name anywhere (with a leading "/" only a root), then
// direct children by name, "*" for the first active one. Throws ContainerException when a step finds nothing.
Engine::SceneObject& FindByMask(Engine::World& world, std::string_view path);

}

namespace Bramblewick {
using Lodestar::Reference;
}
