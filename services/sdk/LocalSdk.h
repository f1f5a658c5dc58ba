#pragma once
#include "engine/base/Json.h"
#include "engine/base/Object.h"
#include "services/sdk/NativeBridge.h"
#include <functional>
#include <map>
#include <optional>

namespace PublisherSdk {

// Stands in for the publisher's library, which only the published game has. Its areas are objects of their
// own (LocalShop.h, LocalReports.h, LocalSocial.h, LocalPages.h), each of which offers its methods here:
//     sdk->Offer("publisherManagerEngineWrapper", "showSupport", [this] { OpenPage("support"); });
class LocalSdk : public Object, public NativeBridge {
public:
    // Two methods of one name differ in the number of their arguments.
    template <class F> void Offer(const std::string& className, const std::string& method, F call) {
        OfferTyped(className + "." + method, std::function(std::move(call)));
    }

    // What the library says later, as messages do: once the game asks for them. The argument is a text.
    void Notify(const std::string& name, const std::string& arg, double secondsFromNow = 0);
    // To a scene object by its name, at the same time.
    void SendMessage(const std::string& objectName, const std::string& message, double secondsFromNow = 0);

    // What the areas remember, in files of the players' folder that developers may edit. Without such a
    // folder, or when the file can't be understood, nothing is recalled; such a file is kept beside as "NAME.damaged".
    template <class T> T Recall(const char* file, T otherwise) const {
        auto recalled = otherwise;
        return Read(file, TypeOf<T>(), &recalled) ? recalled : otherwise;
    }
    template <class T> bool Remember(const char* file, const T& value) const { return Write(file, ToJson(value)); }

    void OnInjected() override;
    NativeValue CallStatic(
        const std::string& className, const std::string& method, const NativeArguments& arguments) override;

private:
    using Method = std::function<NativeValue(const NativeArguments& arguments)>;
    struct Message {
        std::string object;  // empty: the handler of notifications
        std::string text;
        double due;  // real seconds
    };

    template <class R, class... A> void OfferTyped(const std::string& name, std::function<R(A...)> call) {
        methods[name + "/" + std::to_string(sizeof...(A))] = [call = std::move(call)](
                                                                 const NativeArguments& arguments) {
            return Invoke(call, arguments, std::index_sequence_for<A...>());
        };
    }
    template <class R, class... A, std::size_t... I> static NativeValue Invoke(const std::function<R(A...)>& call,
        [[maybe_unused]] const NativeArguments& arguments, std::index_sequence<I...>) {
        if constexpr (std::is_void_v<R>) {
            call(Argument<std::decay_t<A>>(arguments[I])...);
            return {};
        } else
            return call(Argument<std::decay_t<A>>(arguments[I])...);
    }
    template <class T> static T Argument(const NativeValue& value) {
        if (auto* found = std::get_if<T>(&value))
            return *found;
        if constexpr (std::is_same_v<T, std::string>)
            if (std::holds_alternative<std::monostate>(value))
                return {};
        throw NativeError("An argument is of another type");
    }
    bool Read(const char* file, const Type& type, void* value) const;
    bool Write(const std::string& file, const std::string& text) const;
    bool Flush();

    std::map<std::string, Method> methods;  // "class.method/number of arguments"
    std::vector<Message> messages;
    std::string handlerObject;
};

}
