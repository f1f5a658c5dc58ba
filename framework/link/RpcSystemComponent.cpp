#include "framework/link/RpcSystemComponent.h"
#include "engine/base/ClassName.h"

namespace Lodestar {

static ErrorArguments Convert(const RpcError& error) {
    ErrorArguments arguments;
    arguments.errorLevel =
        error.errorLevel == int(ErrorLevelType::NonCritical) ? ErrorArguments::WARNING : ErrorArguments::ERROR;
    arguments.errorMessage = error.message;
    arguments.callstack = error.callstack;
    return arguments;
}

static void LogArguments(const ErrorArguments& e) {
    std::string format = e.errorLevel == ErrorArguments::ERROR ? "Error" : "Warning";
    format += " in RPC\n  errorLevel: {0}\n  errorName: {1}\n  errorMessage: {2}\n  invocation: {3}\n  rpcMessage: {4}";
    auto call = e.invocation ? std::optional(e.invocation->ToLog()) : std::nullopt;
    Log::Warning(format, e.errorLevel, e.errorName, e.errorMessage, call, e.rpcMessage);
}

void RpcSystemComponent::LogError(const RpcError& error) { LogArguments(Convert(error)); }
void RpcSystemComponent::HandleError(const RpcError& error) { HandleError(Convert(error)); }

void RpcSystemComponent::HandleError(std::exception_ptr error, const Invocation& invocation) {
    ErrorArguments arguments;
    arguments.errorLevel = ErrorArguments::ERROR;
    arguments.invocation = invocation;
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        auto name = Engine::ClassName(typeid(e));
        arguments.errorName = Engine::TypeId{name}.ShortName();
        arguments.errorMessage = e.what();
    } catch (...) {
        arguments.errorName = "unknown";
    }
    HandleError(arguments);
}

void RpcSystemComponent::HandleError(const ErrorArguments& error) {
    LogArguments(error);
    Raise(world(), "onRpcError", onRpcError, error);  // one that fails keeps it from none of the others
}

}
