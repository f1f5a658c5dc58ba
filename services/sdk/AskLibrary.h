#pragma once
#include "framework/core/Log.h"
#include <stdexcept>
#include <type_traits>

namespace PublisherSdk {

// For callers that get along without the publisher's library. What it does wrong ends no game: it counts as "no", as
// nothing, or as not asked, with a line in the log.
//     bool signedIn = AskLibrary([this] { return social->isAuthenticated(); });
template <class F, class Answer = std::invoke_result_t<F>> Answer AskLibrary(const F& ask) {
    try {
        return ask();
    } catch (const std::runtime_error& error) {
        Lodestar::Log::Warning(std::string("The publisher's library doesn't do it: ") + error.what());
    }
    if constexpr (!std::is_void_v<Answer>)
        return {};
}

}
