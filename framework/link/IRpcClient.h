#pragma once
#include "framework/link/RpcMethods.h"
#include "framework/link/RpcSystem.h"

namespace Lodestar {

enum class Device { Local, FromServer };

// The one channel to the game server. Calls wait for the next heartbeat and travel together; answers are calls of the
// client's components in some later heartbeat. Calls of a heartbeat that nobody answered in time go again with the
// next; those that were answered badly are lost: see RpcSystem::onRpcError.
class IRpcClient {
public:
    // Goes with every request and names the player. Nothing is sent before it is set.
    virtual void SetRestoringSessionInvocation(Invocation call) = 0;
    virtual void Send(Invocation call) = 0;
    virtual void SendImmediately(Invocation call) = 0;  // the next heartbeat doesn't wait for its time
    template <class A> void Send(std::string component, std::string method, const A& argument) {
        Send(Invocation{std::move(component), std::move(method), Engine::JsonText::Of(argument)});
    }
    template <class A> void SendImmediately(std::string component, std::string method, const A& argument) {
        SendImmediately(Invocation{std::move(component), std::move(method), Engine::JsonText::Of(argument)});
    }
    virtual bool IsWaiting(std::string_view component, std::string_view method) const = 0;  // queued or on its way
    virtual bool TakeBack(std::string_view component, std::string_view method) = 0;  // whether one was still queued

    virtual void AddComponent(const std::string& name, void* object, const RpcMethodTable* methods) = 0;
    virtual void RemoveComponent(const std::string& name) = 0;
    // For a game that may get no further frame: what waits leaves at once, and the call waits so long for the answer.
    virtual void SendNow(float patience) = 0;
    virtual void GiveUp() = 0;             // on the heartbeat that is on its way: as if its time were over
    virtual bool SilenceMode() const = 0;  // never sends
    virtual bool IsSessionOpen() const = 0;
    bool Paused = false;  // holds heartbeats back; calls go on queueing
    void ResolveConflict(Device device) { OnResolveDevicesConflict(device); }

    Engine::Event<> OnHeartBeat;           // the calls of a good answer have run
    Engine::Event<bool> OnHeartBeatSent;   // a heartbeat was answered: whether well
    Engine::Event<> OnConnectionLost;      // each time, also when it was lost before
    Engine::Event<> OnConnectionRestored;  // with each good answer
    Engine::Event<> OnSessionConflict;     // the account is played elsewhere, and that session holds
    Engine::Event<> OnDevicesConflict;
    Engine::Event<Device> OnResolveDevicesConflict;

protected:
    ~IRpcClient() = default;
};

}

namespace Bramblewick {
using Lodestar::IRpcClient;
}
