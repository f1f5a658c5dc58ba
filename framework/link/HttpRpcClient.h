#pragma once
#include "framework/link/Answers.h"
#include "framework/link/IRpcClient.h"
#include "framework/link/Net.h"
#include "framework/link/RpcClientFactory.h"

namespace Lodestar {

struct AbstractClient {  // "client", the component that is always there
    virtual void setSessionInfo(const SetSessionInfoArguments& arguments) = 0;
    static const RpcMethodTable& RpcMethods() {
        static const RpcMethodTable table{RpcMethod<&AbstractClient::setSessionInfo>("setSessionInfo")};
        return table;
    }

protected:
    ~AbstractClient() = default;
};

class HttpRpcClient : public Engine::Object, public IRpcClient, public AbstractClient {
public:
    using Config = HttpRpcClientConfig;
    static constexpr const char* HeartBeatTick = "/index.php?r=heartbeat/tick";
    static constexpr int MaxRetriesCount = 3;

    HttpRpcClient(const Config& config, std::shared_ptr<JsonRpcProtocol::Components> components,
        const std::string& clientVersion);
    void OnInjected() override;
    void SetRestoringSessionInvocation(Invocation call) override { restoreSessionInvocation = std::move(call); }
    void Send(Invocation call) override;
    void SendImmediately(Invocation call) override;
    using IRpcClient::Send;
    using IRpcClient::SendImmediately;
    bool IsWaiting(std::string_view component, std::string_view method) const override;
    bool TakeBack(std::string_view component, std::string_view method) override;
    void SendNow(float patience) override;
    void GiveUp() override;
    void AddComponent(const std::string& name, void* object, const RpcMethodTable* methods) override;
    void RemoveComponent(const std::string& name) override { commonComponents->erase(name); }
    bool SilenceMode() const override { return silenceMode; }
    bool IsSessionOpen() const override { return isSessionOpen; }
    bool IsOnline() const { return isOnline; }
    const std::string& Url() const { return url; }
    void setSessionInfo(const SetSessionInfoArguments& arguments) override;

private:
    struct Answer;  // decoded on the request's thread
    void Update();
    void Stop();
    bool IsHeartbeatDue(float duration);
    void SendInvocations();
    void ResultHandler(int status, Answer& answer);
    bool Receive(Answer& answer);  // false: critical, or no answer at all
    void Invoke(const JsonRpcProtocol::ServerCall& call);
    void Report(const char* errorName);
    void Failed(const char* errorName);
    void Retry();
    void GoOffline();
    const RpcComponent* Find(std::string_view name) const;

    Engine::Dependency<Core> core{this};
    Engine::Dependency<INet> net{this};
    Engine::Dependency<RPCErrorHandler> rpcError{this};
    std::shared_ptr<JsonRpcProtocol::Components> commonComponents;  // looked up first
    JsonRpcProtocol::Components ownComponents;
    std::set<std::string, std::less<>> allowedServerComponents;
    std::string url;
    bool silenceMode, isSessionOpen = false, isOnline = true, sessionConflict = false;
    int heartbeatPeriod, reconnectAttempts = 0;
    float maxRequestTimeout, timeForNextSend = 0, timeAfterSendingHttpRequest = 0;
    std::vector<Invocation> invocationList, sentInvocationList;
    std::optional<Invocation> restoreSessionInvocation;
    INet::Handle heartbeatRequest;
};

}
