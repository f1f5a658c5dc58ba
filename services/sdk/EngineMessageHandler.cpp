#include "services/sdk/EngineMessageHandler.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/Log.h"
#include "services/sdk/AskLibrary.h"

namespace PublisherSdk {

void EngineMessageHandler::OnStart() {
    AskLibrary([this] { notifications->setEngineMessageHandlerObjectName(object().name); });
}

void EngineMessageHandler::OnUpdate() {
    Try([this] { notifications->FlushNotificationQueue(); });
    Try([this] { messages->FlushMessageQueue(); });
}

template <class F> void EngineMessageHandler::Try(const F& flush) {
    try {
        flush();
    } catch (const std::runtime_error& error) {  // perhaps in each frame: said once
        if (!std::exchange(hasFailed, true))
            Lodestar::Log::Warning(std::string("The publisher's library gives no messages: ") + error.what());
    }
}

void EngineMessageHandler::ReceiveMessage(const std::string& message) {
    try {
        center->RaiseNativeMessageToHandlerSet(message);
    } catch (const std::exception& error) {
        Lodestar::Log::Warning(std::string("A message of the publisher's library can't be read: ") + error.what());
    }
}

}
