#pragma once
#include "framework/link/RpcMethods.h"
#include "framework/link/RpcSystem.h"

// How calls and answers are written. Free of any world: answers are decoded on the thread that received them.
namespace Lodestar::JsonRpcProtocol {

using Components = std::map<std::string, RpcComponent, std::less<>>;

// A call of the server's with its argument as the method takes it.
struct ServerCall : Invocation {
    const RpcMethodTable::Method* method = nullptr;  // nullptr: the component has no such method
    std::shared_ptr<void> argument;
};
struct ResponseData {
    std::vector<ServerCall> result;
    ErrorLevelType errorLevel{};
    std::vector<RpcError> errors;
};

// {"invoking":[…],"session":[…]}, with "&", "+" and "%" escaped: the text travels as it stands in a form.
std::string ToMessageFormatedForPhp(const std::vector<Invocation>& invoking, const Invocation& session);
std::string ToMessage(const std::vector<Invocation>& calls);  // [[…],…]
// All or nothing: throws JsonError.
ResponseData FromMessage(std::string_view answer, const Components& components);
std::vector<ServerCall> CallsFromMessage(std::string_view list, const Components& components);

}
