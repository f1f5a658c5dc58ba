#pragma once
#include "engine/base/Object.h"
#include "framework/core/Names.h"
#include <string>

namespace Lodestar {

// nullptr when no room has registered the type under this name.
void* FindOffered(const Engine::Object& asker, Engine::Key type, std::string_view name);

// A collaborator that may be absent: an event, a farm, a publisher that no room offers (yet).
//     Offered<UiTriggers> triggers{this};
//     if (triggers) triggers->SetBoolParameter(...);
// Looked for when it is first read, once the core has started. T may be only declared.
template <class T> class Offered {
public:
    explicit Offered(Engine::Object* o, std::string n = {}) : owner(o), name(std::move(n)) {}
    Offered(const Offered&) = delete;

    T* get() const {
        if (!found)
            found = static_cast<T*>(FindOffered(*owner, &Engine::typeId<T>, name));
        return found;
    }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const { return get(); }

private:
    Engine::Object* owner;
    std::string name;
    mutable T* found = nullptr;
};

}

namespace Bramblewick {
using Lodestar::Offered;
}
