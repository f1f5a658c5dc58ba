#pragma once
#include "engine/base/Object.h"
#include <functional>

namespace Bramblewick {

// A call with its receiver, for what is answered later, perhaps in another scene: a window's button, a
// purchase, a paid win. It is dropped once the receiver has ended.
//     Callback<bool> done{this, [this](bool bought) { Show(bought); }};
// An empty one tests false and may be called, too.
template <class... A> class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    Callback(const Engine::Object* receiver, std::function<void(A...)> call)
        : life(receiver->Alive()), action(std::move(call)) {}

    explicit operator bool() const { return action && life; }
    void operator()(A... arguments) const {
        // A copy: the call may replace or free the callback that it came from.
        if (auto call = *this ? action : nullptr)
            call(std::forward<A>(arguments)...);
    }
    // For what is answered once: empty before it is called.
    Callback Take() { return std::exchange(*this, Callback()); }

private:
    Engine::Life life;
    std::function<void(A...)> action;
};

}
