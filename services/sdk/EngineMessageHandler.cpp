#include "services/sdk/EngineMessageHandler.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/Log.h"

namespace PublisherSdk {

void EngineMessageHandler::OnStart() { notifications->setEngineMessageHandlerObjectName(object().name); }

void EngineMessageHandler::OnUpdate() {
    try {
        notifications->FlushNotificationQueue();
        messages->FlushMessageQueue();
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
