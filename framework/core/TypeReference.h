#pragma once
#include "engine/anim/Animator.h"
#include "engine/scene/World.h"
#include "framework/core/Check.h"

namespace Bramblewick {

// Names a class in a settings file: "Bramblewick.Tutorial.CalendarWindowBlock". What may be named is registered by
// module.Record<CalendarWindowBlock, TutorialBlock>(). Text after a comma is ignored.
class TypeReference {
public:
    TypeReference() = default;
    explicit TypeReference(std::string_view name) { SaveValue(name); }
    template <class T> static TypeReference Of() { return TypeReference(Engine::typeId<T>.FullName()); }

    void SaveValue(std::string_view name);
    void Reset() { typeName.clear(); }
    bool IsValueNotEmpty() const { return !typeName.empty(); }
    const std::string& Name() const { return typeName; }
    template <class T> bool Is() const { return typeName == Engine::typeId<T>.FullName(); }
    std::string ToText(const World& world) const;  // the short name, or "Null Type Reference"
    bool operator==(const TypeReference&) const = default;

    // A new object of the named class, with its fields filled. Throws when it isn't registered as a T.
    template <class T> std::unique_ptr<T> GetObject(World& world) const {
        std::unique_ptr<T> made(static_cast<T*>(Make(world, &Engine::typeId<T>)));
        if (auto object = dynamic_cast<Object*>(made.get()))
            BuildUp(world, *object);
        return made;
    }

private:
    void* Make(World& world, Key base) const;
    static void BuildUp(World& world, Object& object);
    std::string typeName;
};

// A parameter of an animator with its id; files hold the name.
class AnimatorHash {
public:
    AnimatorHash(std::string_view name = {}) { SetValue(name); }
    AnimatorHash(const char* name) : AnimatorHash(std::string_view(name)) {}
    const std::string& Value() const { return value; }
    void SetValue(std::string_view name) {
        value = name;
        UpdateHash(name);
    }
    void UpdateHash(std::string_view name) { hash = name.empty() ? 0 : NameHash(name).value; }  // the name stays
    bool IsHashCorrect() const { return hash && value.find_first_not_of(' ') != value.npos; }
    operator NameHash() const { return hash; }

private:
    std::string value;
    int hash = 0;
};

}

template <> struct Engine::Reflection<Bramblewick::TypeReference> {
    static void Describe(Type& type);
};
template <> struct Engine::Reflection<Bramblewick::AnimatorHash> {
    static void Describe(Type& type);
};
