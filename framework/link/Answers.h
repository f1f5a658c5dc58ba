#pragma once
#include "framework/link/Auth.h"
#include "framework/link/MiniEvents.h"
#include "framework/link/User.h"

// What the server answers: the arguments of its calls, for the client that reads them and the server that writes them.
namespace Lodestar {

// ---- client ----
struct SetSessionInfoArguments {
    std::optional<std::string> sessionId;
    bool conflictDevices = false;
    std::optional<std::vector<std::string>> serverComponentNames;  // required
    REFLECT(sessionId, conflictDevices, serverComponentNames)
};

// ---- auth ----
struct SetUserIdArguments {
    std::string userId;
    std::optional<UserGroups> userGroups;
    bool signIn = false;
    REFLECT(userId, userGroups, signIn)
};

// ---- time ----
struct SetServerTimeArguments {
    std::int64_t serverTime = 0;  // seconds since 1970
    REFLECT(serverTime)
};

// ---- version ----
struct SetServerVersionArguments {
    std::string version;
    REFLECT(version)
};
struct NewClientVersionAvailableArguments {
    bool available = false;
    REFLECT(available)
};

// ---- user ----
struct CompleteReplaceLocalUserIdArguments {
    bool result = false;
    std::optional<Profile> new_profile, my_profile;
    REFLECT(result, new_profile, my_profile)
};
struct CompleteUpdateArguments {
    bool result = false;
    REFLECT(result)
};

// ---- minievent ----
struct SetCurrentEventsArguments {
    std::optional<std::vector<MiniEvent>> events;
    std::optional<MiniEvent> next;
    REFLECT(events, next)
};
struct SetEventArguments {
    std::optional<MiniEvent> targetEvent;
    REFLECT(targetEvent)
};

// ---- save ----
struct ConflictArguments {  // the server's side
    std::map<std::string, std::string, std::less<>> serverSave;
    Profile serverProfile;
    std::int64_t serverTime = 0;
    std::string serverDeviceId;  // that wrote the server's save; may be empty
    REFLECT(serverSave, serverProfile, serverTime, serverDeviceId)
};
struct ReceiveSaveArguments {
    std::string result;  // "save", "ok" or "conflict"
    std::optional<ConflictArguments> conflict;
    std::map<std::string, std::string, std::less<>> save;
    REFLECT(result, conflict, save)
};

// In the records of a save "+" travels as "%2B".
std::string SaveToWire(std::string text);
std::string SaveFromWire(std::string_view wire);

}
