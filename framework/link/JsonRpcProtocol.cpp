#include "framework/link/JsonRpcProtocol.h"

namespace Lodestar::JsonRpcProtocol {

namespace {
using Engine::JsonError;
using Engine::JsonText;

struct WireResponse {
    std::optional<std::vector<JsonText>> result;
    std::int32_t errorLevel = 0;
    std::optional<std::vector<RpcError>> errors;
    REFLECT(result, errorLevel, errors)
};

// The characters that a form gives a meaning of its own. They occur in texts only, but for an exponent's "+", which can
// go. In saves "%2B" stands for a "+" by agreement and stays.
void AppendForForm(std::string& out, std::string_view json, bool isSave) {
    out.reserve(out.size() + json.size() + json.size() / 64);
    bool quoted = false;
    for (std::size_t from = 0; from < json.size();) {
        auto at = std::min(json.find_first_of("&+%\"\\", from), json.size());
        out += json.substr(from, at - from);
        if (at == json.size())
            break;
        from = at + 1;
        switch (json[at]) {
        case '"':
            quoted = !quoted;
            out += '"';
            break;
        case '\\':
            out += json.substr(at, 2);
            from = at + 2;
            break;
        case '&': out += "\\u0026"; break;
        case '+':
            if (quoted)
                out += "\\u002b";
            break;
        case '%': out += isSave && json.substr(at, 3) == "%2B" ? "%" : "\\u0025"; break;
        }
    }
}

void Append(std::string& out, const Invocation& call) {
    auto text = "[" + Engine::ToJson(call.componentName) + "," + Engine::ToJson(call.methodName) + ",";
    text.append(call.methodParams.text).append("]");
    AppendForForm(out, text, call.componentName == "save");
}
void Append(std::string& out, const std::vector<Invocation>& calls) {
    out += '[';
    for (auto& call : calls) {
        if (out.back() != '[')
            out += ',';
        Append(out, call);
    }
    out += ']';
}

ServerCall ReadCall(const JsonText& text, const Components& components) {
    if (!text.text.starts_with('['))
        throw JsonError(
            "A call is a list, not " + std::string(text.text.starts_with('{') ? "an object" : "a single value"));
    auto parts = Engine::FromJson<std::vector<JsonText>>(text.text);
    if (parts.size() < 2)
        throw JsonError("A call names a component and a method");
    ServerCall call;
    call.componentName = Engine::FromJson<std::string>(parts[0].text);
    call.methodName = Engine::FromJson<std::string>(parts[1].text);
    auto component = components.find(call.componentName);
    if (component == components.end())
        throw JsonError("There is no such component: " + call.componentName);
    call.method = component->second.methods ? component->second.methods->Find(call.methodName) : nullptr;
    if (!call.method || !call.method->argument)
        return call;
    if (parts.size() < 3)
        throw JsonError(call.componentName + "." + call.methodName + " needs an argument");
    auto& type = call.method->argument();
    call.argument = call.method->make();
    Engine::ReadJson(type, call.argument.get(), parts[2].text, {nullptr, false, call.methodName});
    call.methodParams = std::move(parts[2]);
    return call;
}

std::vector<ServerCall> ReadCalls(const std::vector<JsonText>& list, const Components& components) {
    std::vector<ServerCall> calls;
    for (auto& text : list)
        calls.push_back(ReadCall(text, components));
    return calls;
}
}

std::string ToMessageFormatedForPhp(const std::vector<Invocation>& invoking, const Invocation& session) {
    std::string out = "{\"invoking\":";
    Append(out, invoking);
    out += ",\"session\":";
    Append(out, session);
    return out += '}';
}

std::string ToMessage(const std::vector<Invocation>& calls) {
    std::string out;
    Append(out, calls);
    return out;
}

ResponseData FromMessage(std::string_view answer, const Components& components) {
    auto wire = Engine::FromJson<WireResponse>(answer, {nullptr, false, "answer"});
    if (!wire.result || !wire.errors)
        throw JsonError("answer: \"result\" or \"errors\" is missing");
    return {ReadCalls(*wire.result, components), ErrorLevelType(wire.errorLevel), std::move(*wire.errors)};
}

std::vector<ServerCall> CallsFromMessage(std::string_view list, const Components& components) {
    return ReadCalls(Engine::FromJson<std::vector<JsonText>>(list), components);
}

}
