#pragma once
#include "engine/scene/Component.h"
#include "services/sdk/NotificationCenter.h"

namespace PublisherSdk {

// On an object that the library reaches by its name.
struct MessageReceiver {
    virtual void ReceiveMessage(const std::string& message) = 0;

protected:
    ~MessageReceiver() = default;
};

class NotificationQueueRunner : public NativeArea {
public:
    NotificationQueueRunner() : NativeArea("notifications.NotificationQueueRunner") {}
    void setEngineMessageHandlerObjectName(const std::string& name) { Call("setEngineMessageHandlerObjectName", name); }
    void FlushNotificationQueue() { Call<bool>("FlushNotificationQueue"); }
};

class EngineMessageQueueRunner : public NativeArea {
public:
    EngineMessageQueueRunner() : NativeArea("notifications.EngineMessageQueueRunner") {}
    void FlushMessageQueue() { Call<bool>("FlushMessageQueue"); }
};

// The library keeps its messages until the game asks for them: once in each frame, so that all answers come
// between frames and on the game's own thread. The store's loading makes this component, on a hidden object.
class EngineMessageHandler : public Component, public MessageReceiver {
public:
    COMPONENT(EngineMessageHandler, Component, MessageReceiver)
    void OnStart() override;
    void OnUpdate() override;
    void ReceiveMessage(const std::string& message) override;  // what can't be read is dropped, with a line in the log

private:
    template <class F> void Try(const F& flush);
    Dependency<NotificationCenter> center{this};
    Dependency<NotificationQueueRunner> notifications{this};
    Dependency<EngineMessageQueueRunner> messages{this};
    bool hasFailed = false;
};

}
