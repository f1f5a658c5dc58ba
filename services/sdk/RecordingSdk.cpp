#include "services/sdk/RecordingSdk.h"
#include "engine/base/Json.h"

namespace PublisherSdk {

static std::string Print(const NativeValue& value) {
    return std::visit(
        [](auto& held) {
            if constexpr (std::is_same_v<std::decay_t<decltype(held)>, std::monostate>)
                return std::string("none");
            else
                return ToJson(held);
        },
        value);
}

NativeValue RecordingSdk::CallStatic(
    const std::string& className, const std::string& method, const NativeArguments& arguments) {
    auto& call = calls.emplace_back(className + "." + method + "(");
    for (auto& argument : arguments)
        call += (&argument == arguments.data() ? "" : ", ") + Print(argument);
    call += ")";
    if (answer)
        return answer(method);
    auto found = answers.find(method);
    return found == answers.end() ? NativeValue() : found->second;
}

}
