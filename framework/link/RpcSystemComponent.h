#pragma once
#include "framework/core/Core.h"
#include "framework/core/Log.h"
#include "framework/link/RpcSystem.h"

namespace Lodestar {

class RpcSystemComponent : public Engine::Object, public RpcSystem, public RPCErrorHandler {
public:
    void OnInjected() override {
        core->onStop.Add(this, [this] { onRpcError.Clear(); });
    }
    void LogError(const RpcError& error) override;
    void HandleError(const RpcError& error) override;
    void HandleError(std::exception_ptr error, const Invocation& invocation) override;
    void HandleError(const ErrorArguments& error) override;

private:
    Engine::Dependency<Core> core{this};
};

}
