#include "framework/link/CloudStorageImpl.h"

namespace Lodestar {

namespace {
struct GetSaveArguments {
    std::optional<std::int64_t> clientSaveTime;
    std::optional<bool> hasConflict;
    REFLECT(clientSaveTime, hasConflict)
    OPTIONAL(clientSaveTime, hasConflict)
};
struct PutSaveArguments {
    Storage::Texts data;
    std::int64_t created = 0;
    std::string deviceId;
    bool clearBeforePut = false;
    REFLECT(data, created, deviceId, clearBeforePut)
};

constexpr std::string_view CloudStoragePrefix = "cloudstorage_", MetaInfoKey = "metainfo";
constexpr const char *ComponentName = "save", *PutSaveMethod = "putSave", *GetSaveMethod = "getSave",
                     *ClearAllMethod = "clearAll";

std::string Local(std::string_view key) { return std::string(CloudStoragePrefix).append(key); }
std::string_view WithoutPrefix(std::string_view key) {
    if (key.starts_with(CloudStoragePrefix))
        key.remove_prefix(CloudStoragePrefix.size());
    return key;
}

void ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
    if (text.find(from) == text.npos)
        return;
    std::string out;
    std::size_t at = 0;
    for (std::size_t found; (found = text.find(from, at)) != text.npos; at = found + from.size())
        out.append(text, at, found - at).append(to);
    text = out.append(text, at);
}
std::string ToWire(std::string text) {
    ReplaceAll(text, "%2B", "\\u00252B");  // the player's own, told by JSON
    ReplaceAll(text, "+", "%2B");
    return text;
}
std::string FromWire(std::string_view wire) {
    std::string text(wire);
    ReplaceAll(text, "%2B", "+");
    return text;
}
}

void CloudStorageImpl::OnInjected() {
    system->onRpcError.Add(this, [this](const ErrorArguments&) { AskForSave(); });
    rpc->OnConnectionLost.Add(this, [this] { ready = true; });  // the game starts offline
    core->onApplicationPauseLate.Add(this, [this] { Save(true); });
    core->WatchForReadiness([this] { return ready; });
    core->onStart.Add(this, [this] {
        started = true;
        user->conflictDetected.Add(this, [this](const Profile&, const std::string&) {
            usersConflictDetected = true;
            WriteMeta(time->Timestamp());
        });
    });
    ready = rpc->SilenceMode();
    AskForSave();
}

void CloudStorageImpl::AskForSave() {
    if (playerChooses)
        return;
    auto meta = localStorage->GetIfSound<CloudStorageMetaInfo>(MetaInfoKey);
    usersConflictDetected = meta && meta->hasConflict;
    if (rpc->IsWaiting(ComponentName, GetSaveMethod))
        return;
    GetSaveArguments arguments;
    if (meta)
        arguments = {meta->lastSaveTime, meta->hasConflict};
    rpc->Send(ComponentName, GetSaveMethod, arguments);
}

// ---- records ----
void CloudStorageImpl::WriteMeta(std::int64_t saveTime) {
    localStorage->Put(MetaInfoKey, CloudStorageMetaInfo{saveTime, usersConflictDetected});
}
std::int64_t CloudStorageImpl::LastSaveTime() {
    auto meta = localStorage->GetIfSound<CloudStorageMetaInfo>(MetaInfoKey);
    return meta ? meta->lastSaveTime : 0;
}

bool CloudStorageImpl::Read(std::string_view key, const Type& type, void* value) {
    return localStorage->Read(Local(key), type, value);
}
bool CloudStorageImpl::ReadIfSound(std::string_view key, const Type& type, void* value) {
    return localStorage->ReadIfSound(Local(key), type, value);
}

void CloudStorageImpl::Write(std::string_view key, const Type& type, const void* value) {
    if (IsFrozen())
        return;
    localStorage->Write(Local(key), type, value);
    WriteMeta(time->Timestamp());
    changedKeys.emplace(key);
}

bool CloudStorageImpl::Remove(std::string_view key) {
    WriteMeta(time->Timestamp());
    return localStorage->Remove(Local(key));
}

void CloudStorageImpl::Append(const Texts& texts) {
    Texts local;
    for (auto& [key, text] : texts) {
        local.emplace(Local(key), text);
        changedKeys.insert(key);
    }
    localStorage->Append(local);
}

void CloudStorageImpl::PutSerialized(std::string_view key, std::string_view text) {
    localStorage->PutSerialized(Local(key), FromWire(text));
}

Storage::Texts CloudStorageImpl::Data() {
    Texts all;
    for (auto& [key, text] : localStorage->Data())
        all.insert_or_assign(std::string(WithoutPrefix(key)), text);
    return all;
}

void CloudStorageImpl::Clear() {
    localStorage->Clear();
    changedKeys.clear();
}

void CloudStorageImpl::ClearAll() {
    localStorage->Delete();
    rpc->SendImmediately(ComponentName, ClearAllMethod, NoArguments{});
}

// ---- upload ----
void CloudStorageImpl::Save(bool immediatly) {
    localStorage->Save(immediatly);
    Upload(immediatly);
}

void CloudStorageImpl::SendAll() {
    for (auto& [key, text] : localStorage->Data())
        changedKeys.emplace(WithoutPrefix(key));
    Upload(true);
}

void CloudStorageImpl::Upload(bool immediatly) {
    if (playerChooses || rpc->SilenceMode())
        return;
    PutSaveArguments arguments;
    for (auto& key : changedKeys)
        if (auto text = localStorage->GetSerialized(Local(key)))
            arguments.data.emplace(key, ToWire(std::move(*text)));
    arguments.created = LastSaveTime();
    arguments.deviceId = auth->DeviceId();
    // One that still waits is contained in this one.
    clearIsWaiting = shouldClearOld | (rpc->TakeBack(ComponentName, PutSaveMethod) && clearIsWaiting);
    arguments.clearBeforePut = clearIsWaiting;
    if (immediatly)
        rpc->SendImmediately(ComponentName, PutSaveMethod, arguments);
    else
        rpc->Send(ComponentName, PutSaveMethod, arguments);
    shouldClearOld = false;
}

// ---- the server's answer ----
void CloudStorageImpl::onGetSave(const ReceiveSaveArguments& arguments) {
    if (arguments.result == "save") {
        bool changes = std::any_of(arguments.save.begin(), arguments.save.end(),
            [&](auto& pair) { return localStorage->GetSerialized(Local(pair.first)) != FromWire(pair.second); });
        if (started && changes) {
            // The running game would write its own states between the server's.
            auto profile = arguments.conflict ? arguments.conflict->serverProfile : Profile{};
            profile.saveTime = arguments.conflict ? arguments.conflict->serverTime : time->Timestamp();
            profile.collections = arguments.save;
            return LetPlayerChoose(std::move(profile));
        }
        for (auto& [key, text] : arguments.save)
            PutSerialized(key, text);
        localStorage->Save(true);
        ready = true;
    } else if (arguments.result == "ok")
        ready = true;
    else if (arguments.result == "conflict" && arguments.conflict)
        ResolveConflict(*arguments.conflict);
}

void CloudStorageImpl::ResolveConflict(const ConflictArguments& conflict) {
    auto profile = conflict.serverProfile;
    profile.collections = conflict.serverSave;
    profile.saveTime = conflict.serverTime;
    if (usersConflictDetected) {  // from an earlier run, or reported by the user component
        ready = playerChooses = true;
        return conflictDetected(profile);
    }
    auto local = LastSaveTime();
    bool sameDevice = conflict.serverDeviceId.empty() || conflict.serverDeviceId == auth->DeviceId();
    if (!sameDevice || (started && conflict.serverTime > local))
        return LetPlayerChoose(std::move(profile));
    if (conflict.serverTime < local)
        SendAll();
    else if (conflict.serverTime > local)
        Replace(conflict.serverSave, conflict.serverTime);
    ready = true;
}

void CloudStorageImpl::LetPlayerChoose(Profile profile) {
    ready = playerChooses = usersConflictDetected = true;
    WriteMeta(LastSaveTime());  // the next start asks again, should this one end before
    rpc->Paused = true;         // until one of the next two
    conflictDetected(profile);
}

void CloudStorageImpl::Replace(const Texts& collections, std::int64_t saveTime) {
    localStorage->Clear();
    WriteMeta(saveTime);
    for (auto& [key, text] : collections)
        PutSerialized(key, text);
    localStorage->Save(true);
}

void CloudStorageImpl::ApplyServerData(
    const Texts& collections, std::int64_t saveTime, std::function<void()> onFinished) {
    rpc->TakeBack(ComponentName, PutSaveMethod);  // nothing of the save that was turned down may follow
    changedKeys.clear();
    onResolveConflictFinished = std::move(onFinished);
    auto subscription = std::make_shared<int>();
    *subscription = localStorage->OnSave.Add(this, [this, subscription] {
        localStorage->OnSave.Remove(*subscription);
        SetFrozen(true);  // what the running game still holds is not to come back
        if (auto finished = std::exchange(onResolveConflictFinished, nullptr))
            finished();
    });
    usersConflictDetected = playerChooses = false;
    Replace(collections, saveTime);
    SetFrozen(true);
    rpc->Paused = false;
}

void CloudStorageImpl::ApplyLocalData() {
    usersConflictDetected = playerChooses = false;
    WriteMeta(LastSaveTime());  // or the next start would ask again
    shouldClearOld = true;      // nothing of the save that was turned down may stay
    SendAll();
    if (auto finished = std::exchange(onResolveConflictFinished, nullptr))
        finished();
    rpc->Paused = false;
}

}
