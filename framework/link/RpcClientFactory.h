#pragma once
#include "framework/core/Core.h"
#include "framework/link/JsonRpcProtocol.h"

namespace Lodestar {

class IRpcClient;

// Holds the components that the server may call; the client shares the table, so that it doesn't matter which is first.
class RpcClientFactory : public Engine::Object, public RpcComponentRegistry {
public:
    using Components = JsonRpcProtocol::Components;
    void AddComponent(
        const std::string& name, void* object, Engine::Key baseType, const RpcMethodTable* methods) override;
    const std::shared_ptr<Components>& GetComponents() const { return components; }

private:
    std::shared_ptr<Components> components = std::make_shared<Components>();
};

// Behind Dependency<IRpcClient>.
class RpcClientProvider : public EngineDI::AbstractProvider<IRpcClient> {
public:
    IRpcClient* CreateObject(EngineDI::Container& container) override;
};

}
