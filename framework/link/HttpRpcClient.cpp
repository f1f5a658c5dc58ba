#include "framework/link/HttpRpcClient.h"
#include "framework/core/Check.h"

namespace Lodestar {

struct HttpRpcClient::Answer {
    JsonRpcProtocol::ResponseData data;
    std::string log, error;
};

HttpRpcClient::HttpRpcClient(
    const Config& config, std::shared_ptr<JsonRpcProtocol::Components> components, const std::string& clientVersion)
    : commonComponents(std::move(components)),
      allowedServerComponents(config.allowedServerComponents.begin(), config.allowedServerComponents.end()),
      url(config.serverUrl + HeartBeatTick + "&version={" + clientVersion + "}"), silenceMode(config.silenceMode),
      heartbeatPeriod(config.period), maxRequestTimeout(float(config.requestTimeout)) {
    ownComponents["client"] = {static_cast<AbstractClient*>(this), &AbstractClient::RpcMethods()};
    if (allowedServerComponents.empty())
        Log::Warning("There is no allowedServerComponents");
}

void HttpRpcClient::OnInjected() {
    core->onUpdate.Add(this, [this] { Update(); });
    core->onStop.Add(this, [this] { Stop(); });
    core->onApplicationFocus.Add(this, [this] { timeAfterSendingHttpRequest = 0; });  // the background doesn't count
}

// ---- the queue ----
void HttpRpcClient::Send(Invocation call) {
    if (!silenceMode)
        invocationList.push_back(std::move(call));
}
void HttpRpcClient::SendImmediately(Invocation call) {
    Send(std::move(call));
    timeForNextSend = 0;
}

static auto Names(std::string_view component, std::string_view method) {
    return [=](const Invocation& call) { return call.componentName == component && call.methodName == method; };
}
bool HttpRpcClient::IsWaiting(std::string_view component, std::string_view method) const {
    auto names = Names(component, method);
    return std::any_of(invocationList.begin(), invocationList.end(), names) ||
        std::any_of(sentInvocationList.begin(), sentInvocationList.end(), names);
}
bool HttpRpcClient::TakeBack(std::string_view component, std::string_view method) {
    std::erase_if(sentInvocationList, Names(component, method));  // not again, if its heartbeat gets lost
    return std::erase_if(invocationList, Names(component, method)) > 0;
}

void HttpRpcClient::AddComponent(const std::string& name, void* object, const RpcMethodTable* methods) {
    Check::True<ArgumentException>(commonComponents->emplace(name, RpcComponent{object, methods}).second,
        "There is a component {0} already", name);
}
const RpcComponent* HttpRpcClient::Find(std::string_view name) const {
    const JsonRpcProtocol::Components* tables[] = {commonComponents.get(), &ownComponents};
    for (auto* table : tables)
        if (auto found = table->find(name); found != table->end())
            return &found->second;
    return nullptr;
}

// ---- each frame ----
void HttpRpcClient::Update() {
    float duration = world().scheduler.RealDeltaTime();  // a player who pauses his level may go on elsewhere
    if (heartbeatRequest && (timeAfterSendingHttpRequest += duration) >= maxRequestTimeout)
        GiveUp();
    if (IsHeartbeatDue(duration))
        SendInvocations();
}

void HttpRpcClient::GiveUp() {
    if (!heartbeatRequest)
        return;
    timeAfterSendingHttpRequest = 0;
    GoOffline();
    Stop();
    Report(ErrorArguments::ServerUnavailableError);
}

void HttpRpcClient::SendNow(float patience) {
    if (silenceMode || Paused || !isOnline || !restoreSessionInvocation)
        return;
    auto end = std::chrono::steady_clock::now() + std::chrono::duration<float>(patience);
    auto wait = [&] {
        net->Wait(heartbeatRequest, std::chrono::duration<float>(end - std::chrono::steady_clock::now()).count());
    };
    if (heartbeatRequest) {
        wait();  // the server is not to get the older one last
        if (patience <= 0)
            return;
        Stop();
    }
    SendInvocations();
    wait();
}

bool HttpRpcClient::IsHeartbeatDue(float duration) {
    if (heartbeatRequest || !restoreSessionInvocation)
        return false;  // the period starts with the answer
    timeForNextSend -= duration;
    if (timeForNextSend > 0 || silenceMode || Paused)
        return false;
    timeForNextSend = float(heartbeatPeriod);
    return !invocationList.empty() || !sentInvocationList.empty();
}

void HttpRpcClient::SendInvocations() {
    std::vector<Invocation> notAllowed;
    for (auto& call : std::exchange(invocationList, {}))  // after those of a heartbeat that got lost
        (allowedServerComponents.contains(call.componentName) ? sentInvocationList : notAllowed)
            .push_back(std::move(call));
    auto message = JsonRpcProtocol::ToMessageFormatedForPhp(sentInvocationList, *restoreSessionInvocation);
    Log::Info("[SEND] {0}", WithoutSecrets(message));

    auto answer = std::make_shared<Answer>();
    auto components = *commonComponents;
    components.insert(ownComponents.begin(), ownComponents.end());
    heartbeatRequest = net->MakeHttpPostRequest(
        url, std::move(message), [this, answer](int status, const std::string&) { ResultHandler(status, *answer); },
        [answer, components = std::move(components)](int status, const std::string& body) {
            if (status != 200)
                return;
            answer->log = WithoutSecrets(body);
            try {
                answer->data = JsonRpcProtocol::FromMessage(body, components);
            } catch (const std::exception& error) {
                answer->error = error.what();
            }
        });
    for (auto& call : notAllowed)
        Log::Warning("Not allowed invocation =" + call.componentName);
}

void HttpRpcClient::Stop() {
    if (heartbeatRequest)
        net->StopHttpRequest(std::exchange(heartbeatRequest, nullptr));
}

// ---- answers ----
void HttpRpcClient::ResultHandler(int status, Answer& answer) {
    heartbeatRequest = nullptr;
    sentInvocationList.clear();
    switch (status) {
    case 200:
        timeAfterSendingHttpRequest = 0;
        if (!Receive(answer))
            return;
        OnHeartBeatSent(true);
        isOnline = true;
        OnConnectionRestored();
        return;
    case 403: return Failed(ErrorArguments::ServerUnavailableError);
    case 410: return Failed(ErrorArguments::VersionOutdatedError);
    case 503:
        OnHeartBeatSent(false);
        Report(ErrorArguments::ServerTemporaryUnavailableError);
        return GoOffline();
    default: Failed(ErrorArguments::ServerInternalError);
    }
}

bool HttpRpcClient::Receive(Answer& answer) {
    Log::Info("[net] {0}", answer.log);
    if (!answer.error.empty()) {
        Log::Warning("An answer of the server can't be read: " + answer.error);
        Failed(ErrorArguments::ServerInternalError);
        return false;
    }
    sessionConflict = false;
    if (answer.data.errorLevel != ErrorLevelType::None)
        for (auto& error : answer.data.errors) {
            if (error.message != "Kicked by others") {
                rpcError->LogError(error);
                continue;
            }
            sessionConflict = true;
            OnSessionConflict();
        }
    if (answer.data.errorLevel == ErrorLevelType::Critical) {
        Report(ErrorArguments::ServerInvocationError);
        OnHeartBeatSent(false);
        Retry();
        return false;
    }
    for (auto& call : answer.data.result)
        Invoke(call);
    OnHeartBeat();
    return true;
}

void HttpRpcClient::Invoke(const JsonRpcProtocol::ServerCall& call) {
    auto component = Find(call.componentName);
    if (!component) {
        ErrorArguments error;
        error.errorLevel = ErrorArguments::WARNING;
        error.errorName = ErrorArguments::NotFoundComponent;
        error.invocation = call;
        return rpcError->HandleError(error);
    }
    try {
        Check::NotNull<InvalidOperationException>(call.method, "There is no method {0}", call.methodName);
        call.method->call(component->object, call.argument.get());
    } catch (...) {
        rpcError->HandleError(std::current_exception(), call);
    }
}

void HttpRpcClient::setSessionInfo(const SetSessionInfoArguments& arguments) {
    isSessionOpen = arguments.sessionId.has_value();
    Check::NotNull<ArgumentException>(arguments.serverComponentNames, "serverComponentNames is missing");
    allowedServerComponents = {arguments.serverComponentNames->begin(), arguments.serverComponentNames->end()};
    if (arguments.conflictDevices)
        OnDevicesConflict();

    // The address gets the session's id, in the place of an older one.
    auto question = url.find('?');
    std::string query;
    bool placed = false;
    auto add = [&](std::string_view text) { query.append(query.empty() ? "?" : "&").append(text); };
    for (auto rest = std::string_view(url).substr(question + 1); !rest.empty();) {
        auto piece = rest.substr(0, rest.find('&'));
        rest.remove_prefix(std::min(piece.size() + 1, rest.size()));
        if (std::count(piece.begin(), piece.end(), '=') != 1)
            continue;
        if (!piece.starts_with("beSessionID=")) {
            add(piece);
            continue;
        }
        if (arguments.sessionId)
            add("beSessionID=" + PercentEncode(*arguments.sessionId));
        placed = true;
    }
    if (arguments.sessionId && !placed)
        add("beSessionID=" + PercentEncode(*arguments.sessionId));
    url.replace(question, url.npos, query);
}

// ---- failures ----
void HttpRpcClient::Report(const char* errorName) {
    ErrorArguments error;
    error.errorLevel = ErrorArguments::ERROR;
    error.errorName = errorName;
    rpcError->HandleError(error);
}

void HttpRpcClient::Failed(const char* errorName) {
    OnHeartBeatSent(false);
    Report(errorName);
    Retry();
}

void HttpRpcClient::Retry() {
    if (!isOnline)
        return;
    if (reconnectAttempts >= MaxRetriesCount)
        return GoOffline();
    timeForNextSend = 0;
    ++reconnectAttempts;
    if (!sessionConflict)
        Paused = false;  // that pause ends when the player has confirmed
}

void HttpRpcClient::GoOffline() {
    isOnline = false;
    reconnectAttempts = 0;
    OnConnectionLost();
}

}
