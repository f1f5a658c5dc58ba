#include "framework/core/Check.h"
#include "framework/link/HttpRpcClient.h"

namespace Lodestar {

void RpcClientFactory::AddComponent(const std::string& name, void* object, Engine::Key, const RpcMethodTable* methods) {
    Check::True<ArgumentException>(
        components->emplace(name, RpcComponent{object, methods}).second, "There is a component {0} already", name);
}

IRpcClient* RpcClientProvider::CreateObject(EngineDI::Container& container) {
    auto& factory = container.Resolve<RpcClientFactory>();
    auto& config = container.Resolve<Core>().config();
    auto client = Own(std::make_unique<HttpRpcClient>(
        config.MainHttpRpcClient, factory.GetComponents(), config.Version.currentVersion));
    client->SetWorld(world());
    container.BuildUpObject(*client);
    return client;
}

}
