#pragma once
#include "engine/base/Event.h"
#include "framework/link/Invocation.h"
#include <exception>

namespace Lodestar {

enum class ErrorLevelType { None, NonCritical, Critical };

struct RpcError {  // as the server sends it
    std::int32_t errorLevel = 0;
    std::string message, callstack, file;
    std::int32_t line = 0;
    REFLECT(errorLevel, message, callstack, file, line)
};

// A failure of the link, as the client tells it.
struct ErrorArguments {
    std::string errorLevel, errorName, errorMessage, rpcMessage, callstack, file, line;
    std::optional<Invocation> invocation;  // the call concerned

    static constexpr const char *WARNING = "WARNING", *ERROR = "ERROR";
    static constexpr const char* VersionOutdatedError = "VersionOutdatedError";      // this client is no longer served
    static constexpr const char* ServerInternalError = "ServerInternalError";        // also: no answer at all
    static constexpr const char* ServerUnavailableError = "ServerUnavailableError";  // also: too late, no network
    static constexpr const char* ServerTemporaryUnavailableError = "ServerTemporaryUnavailableError";
    static constexpr const char* ServerInvocationError = "ServerInvocationError";  // the server refused all calls
    static constexpr const char* NotFoundComponent = "NotFoundComponent";
};

struct RpcSystem {
    // Every failure of the link. Calls that were answered badly are lost: who needs an answer asks again here.
    Engine::Event<const ErrorArguments&> onRpcError;

protected:
    ~RpcSystem() = default;
};

struct RPCErrorHandler {
    virtual void LogError(const RpcError& error) = 0;     // log only
    virtual void HandleError(const RpcError& error) = 0;  // log and tell, as the next two
    virtual void HandleError(std::exception_ptr error, const Invocation& invocation) = 0;
    virtual void HandleError(const ErrorArguments& error) = 0;

protected:
    ~RPCErrorHandler() = default;
};

}
