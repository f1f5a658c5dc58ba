#pragma once
#include "engine/base/TypeId.h"
#include <cstddef>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace Engine {

class Object;
class World;
class Routine;
struct Run;
struct Field;
using RoutineHandle = std::shared_ptr<Run>;

// Whether an object still lives. Counted without atomics: a world and all that hangs on it belong to one thread.
class Life {
    struct Block {
        int count;
        bool alive;
    };
    Block* block = nullptr;
    friend class Object;

public:
    Life() = default;
    Life(const Life& o) : block(o.block) {
        if (block)
            ++block->count;
    }
    Life(Life&& o) noexcept : block(std::exchange(o.block, nullptr)) {}
    Life& operator=(Life o) noexcept {
        std::swap(block, o.block);
        return *this;
    }
    ~Life() {
        if (block && --block->count == 0)
            delete block;
    }
    explicit operator bool() const { return block && block->alive; }
    bool operator==(const Life& o) const { return block == o.block; }
};

// What can be pointed at weakly, owns routines and event handlers, and declares fields that are filled for it.
class Object {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    virtual void OnInjected() {}  // all fields are set, here and in every collaborator

    // Owners call this before they delete, while the object is whole: handles test false, routines stop.
    // Destructors only free memory; a goodbye to others belongs into OnStop or OnDestroy.
    void End();
    const Life& Alive() const;

    World& world() const { return *home; }  // set before fields are filled; constructors have none yet
    void SetWorld(World& w) { home = &w; }

    // Routines run at once up to their first wait and end with this object. See engine/time/Routine.h.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutine(const RoutineHandle& routine);
    void StopAllRoutines();
    // Scaled seconds; 0 or less runs the action inside the call.
    RoutineHandle DoAfterDelay(float seconds, std::function<void()> action);

    // Takes over what was made for this object alone: it ends with this one and is freed with it.
    template <class T> T* Own(std::unique_ptr<T> made) {
        T* kept = made.get();
        Keep(std::move(made));
        return kept;
    }

    Field* fields = nullptr;  // in order of declaration, a base class's first
    Field** lastField = &fields;

private:
    World* home = nullptr;
    mutable Life life;  // made when first asked for
    bool ended = false;
    std::vector<RoutineHandle> routines;
    std::unique_ptr<std::vector<std::unique_ptr<Object>>> owned;
    void Keep(std::unique_ptr<Object> made);
};

template <class T> class Ptr {  // tests false once its object has ended
    Life life;
    T* target = nullptr;

public:
    Ptr() = default;
    Ptr(std::nullptr_t) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ptr(U* object) : target(object) {
        if (object)
            life = object->Alive();
    }
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ptr(const Ptr<U>& o) : Ptr(o.get()) {}
    explicit operator bool() const { return bool(life); }
    T* get() const { return life ? target : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    bool operator==(const Ptr& o) const { return get() == o.get(); }
    bool operator==(const T* o) const { return get() == o; }
};

// A field that registers itself with its owner; who fills it is named by its kind.
struct Field {
    enum class Kind : unsigned char { Dependency, Self, Parent, Child, Children };
    Key type;
    const char* name;  // nullptr: none
    Kind kind;
    Field* next = nullptr;
    Field(Object* owner, Kind k, Key t, const char* n) : type(t), name(n), kind(k) {
        *owner->lastField = this;
        owner->lastField = &next;
    }
    Field(const Field&) = delete;
    virtual void Set(void* value) = 0;  // value is a T* (Children: called once for each)
protected:
    ~Field() = default;
};

template <class T, Field::Kind K> struct SingleField : Field {
    explicit SingleField(Object* owner, const char* name = nullptr) : Field(owner, K, &typeId<T>, name) {}
    void Set(void* v) override { value = static_cast<T*>(v); }
    T* operator->() const { return value; }
    T& operator*() const { return *value; }
    T* get() const { return value; }
    explicit operator bool() const { return value; }

private:
    T* value = nullptr;
};

// A collaborator from the container, by type and optional name. T may be only declared.
template <class T> struct Dependency : SingleField<T, Field::Kind::Dependency> {
    using SingleField<T, Field::Kind::Dependency>::SingleField;
};

}
