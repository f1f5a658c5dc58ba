#include "services/sdk/EngineMessageHandler.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/Log.h"

namespace PublisherSdk {

void EngineMessageHandler::OnStart() { notifications->setEngineMessageHandlerObjectName(object().name); }

void EngineMessageHandler::OnUpdate() {
    notifications->FlushNotificationQueue();
    messages->FlushMessageQueue();
}

void EngineMessageHandler::ReceiveMessage(const std::string& message) {
    try {
        center->RaiseNativeMessageToHandlerSet(message);
    } catch (const std::exception& error) {
        Lodestar::Log::Warning(std::string("A message of the publisher's library can't be read: ") + error.what());
    }
}

}  // namespace PublisherSdk
