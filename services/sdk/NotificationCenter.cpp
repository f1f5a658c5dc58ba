#include "services/sdk/NotificationCenter.h"
#include "engine/base/Json.h"
#include "framework/core/Log.h"
#include "services/sdk/EngineWrapperUtilities.h"

namespace PublisherSdk {

using Lodestar::Log;

namespace {

struct JsonMessage {
    std::string name;
    JsonText arg = {};
    REFLECT(name, arg)
};

std::string ReadArg(const JsonMessage& message) {
    auto& text = message.arg.text;
    if (text.starts_with('{'))
        return text;  // as it was sent
    auto arg = text.starts_with('"') ? FromJson<std::string>(text) : std::string();
    if (message.name != publisherCommon::NOTIFICATION_PURCHASE_SUCCEEDED_WITH_RECEIPT)
        return arg;
    return EngineWrapperUtilities::DecryptBase64Json(arg);
}

}

void NotificationCenter::AddObserver(
    const Object* observer, const std::string& notificationName, NotificationHandler handler) {
    if (notificationName.empty())
        throw std::invalid_argument("A message needs a name to be observed");
    if (!handlerSetPerNotification.contains(notificationName))
        Call("AddObserver", notificationName);
    auto& handlers = handlerSetPerNotification[notificationName];
    if (!HandlerSetHasObserver(observer, notificationName))
        handlers.push_back({observer->Alive(), std::move(handler)});
}

void NotificationCenter::RemoveObserver(const Object* observer, const std::string& notificationName) {
    if (!HandlerSetHasObserver(observer, notificationName))
        return;
    auto& handlers = handlerSetPerNotification[notificationName];
    std::erase_if(handlers, [&](const Handler& handler) { return handler.observer == observer->Alive(); });
    if (!handlers.empty())
        return;
    Call("RemoveObserver", notificationName);
    handlerSetPerNotification.erase(notificationName);
}

bool NotificationCenter::HandlerSetHasObserver(const Object* observer, const std::string& notificationName) const {
    auto found = handlerSetPerNotification.find(notificationName);
    return found != handlerSetPerNotification.end() && std::ranges::any_of(found->second, [&](const Handler& handler) {
        return handler.observer == observer->Alive();
    });
}

void NotificationCenter::RaiseNativeMessageToHandlerSet(const std::string& text) {
    auto message = FromJson<JsonMessage>(text);
    auto arg = ReadArg(message);
    auto found = handlerSetPerNotification.find(message.name);
    if (found == handlerSetPerNotification.end())
        return Log::Info(Log::Format("NotificationCenter. Notification: {0} does not have an observer added yet. This "
                                     "notification is going to be cleared.",
            message.name));
    auto handlers = found->second;  // which the handlers may change
    for (auto& handler : handlers) {
        if (!handler.observer)
            continue;
        try {
            handler.call(arg);
        } catch (const std::exception& error) {
            Log::Info(std::string("HandlerSet:  Raise.  Handler threw: ") + error.what());
        }
    }
}

}
