#pragma once
#include "engine/base/Event.h"
#include "framework/core/Names.h"
#include <map>
#include <optional>
#include <string>

namespace Lodestar {

using UserGroups = std::map<std::string, std::string>;

class Auth {  // logging in
public:
    virtual void Login(const std::string& accessToken) = 0;
    virtual const std::string& DeviceId() const = 0;
    virtual void ReplaceAccessToken(const std::string& newAccessToken) = 0;  // the server's user stays
protected:
    ~Auth() = default;
};

class LoginInfo {  // who is logged in
public:
    virtual const std::optional<std::string>&
    UserId() const = 0;  // the server's; nothing before the first login, "" after a failure
    virtual const std::optional<Lodestar::UserGroups>& UserGroups() const = 0;
    virtual const std::string& AccessToken() const = 0;
    Engine::Event<> loginComplete;                          // with each login that the server confirms
    Engine::Event<const std::string&> accessTokenReplaced;  // the player's game belongs to this account now
protected:
    ~LoginInfo() = default;
};

}

namespace Bramblewick {
using Lodestar::Auth;
using Lodestar::LoginInfo;
}
