#include "framework/link/Invocation.h"

namespace Lodestar {

namespace {
// The members that say who the player is, open his account, or hold his game.
constexpr std::string_view secrets[] = {
    "localUserId",
    "newLocalUserId",
    "userId",
    "deviceId",
    "serverDeviceId",
    "sessionId",
    "oldAccessToken",
    "newAccessToken",
    "data",
    "save",
    "serverSave",
    "collections",
    "log",
    "name",
    "avatar",
};

struct Walker {
    std::string_view text;
    std::size_t at = 0;
    std::string_view Quoted() {  // from its first quotation mark to its last, or to the end
        auto from = at++;
        while (at < text.size() && text[at] != '"')
            at += text[at] == '\\' ? 2 : 1;
        at = std::min(at + 1, text.size());
        return text.substr(from, at - from);
    }
    void SkipValue() {
        for (int depth = 0; at < text.size();) {
            char c = text[at];
            if (c == '"')
                Quoted();
            else if (c == '{' || c == '[') {
                ++depth;
                ++at;
            } else if (c == '}' || c == ']') {
                if (--depth < 0)
                    return;
                ++at;
            } else if (c == ',' && depth == 0)
                return;
            else {
                ++at;
                continue;
            }
            if (depth == 0 && c != ',')
                return;
        }
    }
};
}

std::string WithoutSecrets(std::string_view json, std::size_t limit) {
    if (!json.starts_with('{') && !json.starts_with('['))
        return "(" + std::to_string(json.size()) + " bytes that are no JSON)";
    std::string out;
    Walker walk{json};
    while (walk.at < json.size() && out.size() < limit) {
        if (json[walk.at] != '"') {
            out += json[walk.at++];
            continue;
        }
        auto quoted = walk.Quoted();
        out += quoted.substr(0, limit);
        if (walk.at == json.size() || json[walk.at] != ':')
            continue;
        out += json[walk.at++];
        auto name = quoted.substr(1, quoted.size() - 2);
        if (std::find(std::begin(secrets), std::end(secrets), name) == std::end(secrets))
            continue;
        out += "\"...\"";
        walk.SkipValue();
    }
    return out;
}

std::string Invocation::ToLog() const {
    return componentName + "." + methodName + "(" +
        (methodParams.text.starts_with('{') ? WithoutSecrets(methodParams.text) : "...") + ")";
}

}
