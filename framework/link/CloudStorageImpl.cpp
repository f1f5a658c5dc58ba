#include "framework/link/CloudStorageImpl.h"
#include "framework/link/Requests.h"

namespace Lodestar {

namespace {
constexpr auto CloudStoragePrefix = DamagedRecords::prefix, MetaInfoKey = DamagedRecords::metaKey;
constexpr const char *ComponentName = "save", *PutSaveMethod = "putSave", *GetSaveMethod = "getSave",
                     *ClearAllMethod = "clearAll";

std::string Local(std::string_view key) { return std::string(CloudStoragePrefix).append(key); }
std::string_view WithoutPrefix(std::string_view key) {
    if (key.starts_with(CloudStoragePrefix))
        key.remove_prefix(CloudStoragePrefix.size());
    return key;
}

Storage::Texts FromWire(Storage::Texts records) {
    for (auto& [key, text] : records)
        text = SaveFromWire(text);
    return records;
}

bool HoldsAny(const std::optional<std::string>& text) { return text && !text->empty() && *text != "null"; }
}

void CloudStorageImpl::OnInjected() {
    system->onRpcError.Add(this, [this](const ErrorArguments&) { AskForSave(); });
    rpc->OnConnectionLost.Add(this, [this] { ready = true; });  // the game starts offline
    core->onApplicationPauseLate.Add(this, [this] {
        Save(true);
        rpc->SendNow(0);
    });
    // The program ends. All have just put their last states, and no frame comes any more.
    world().onStop.Add(this, [this] {
        if (changedKeys.empty())
            return;
        Upload(true);
        rpc->SendNow(1);
    });
    core->WatchForReadiness([this] { return ready; });
    core->onStart.Add(this, [this] {
        started = true;
        records.GameStarts();
        user->conflictDetected.Add(this, [this](const Profile& profile, const std::string& id) {
            offeredAccount = id;  // should the game end before he has chosen: he is a guest under that account then
            offeredTime = profile.saveTime;
        });
    });
    core->onStartComplete.Add(this, [this] {
        if (agreed)
            BelongsTo(account);
    });
    login->accessTokenReplaced.Add(this, [this](const std::string& token) { BelongsTo(token); });
    ready = rpc->SilenceMode();
    owner.Start(*localStorage, auth->DeviceId());
    Begin();
}

void CloudStorageImpl::Begin() {
    records.Start(*localStorage, *serializationProvider);
    ReadMeta();
    AskForSave();
    core->StartRoutine(StartWithoutServer());
}

// ---- whose save it is ----
void CloudStorageImpl::OpenFor(const std::string& player) {
    account = player;
    bool isAnother = owner.Open(player);
    // Who has signed in while the server didn't hear of it. His farm never replaces the account's unasked.
    isGuests = !player.empty() && owner.IsGuests();
    if (!isAnother && !isGuests)
        return;
    rpc->TakeBack(ComponentName, GetSaveMethod);
    if (!isAnother)
        return AskForSave();
    changedKeys.clear();
    Begin();
}

// The server has agreed, or the player has chosen.
void CloudStorageImpl::BelongsTo(const std::string& player) {
    account = player;
    isGuests = false;
    owner.Adopt(player);
}

void CloudStorageImpl::AskForSave() {
    if (playerChooses || rpc->IsWaiting(ComponentName, GetSaveMethod))
        return;
    copyAsked = false;
    GetSaveArguments arguments;
    if (auto time = LastSaveTime())
        arguments = {time, usersConflictDetected || isGuests};
    rpc->Send(ComponentName, GetSaveMethod, arguments);
}

// A player who has a save here doesn't wait long for a server that says nothing.
Routine CloudStorageImpl::StartWithoutServer() {
    auto patience = core->config().MainHttpRpcClient.startTimeout;
    if (patience <= 0 || records.IsNewPlayer() || !records.Doubtful().empty())
        co_return;
    co_await RealSeconds{float(patience)};
    if (!ready && !records.IsNewPlayer())
        rpc->GiveUp();
}

// ---- records ----
void CloudStorageImpl::ReadMeta() {
    auto meta = localStorage->GetIfSound<CloudStorageMetaInfo>(MetaInfoKey);
    usersConflictDetected = false;
    turnedDown = uploadedTime = 0;
    records.damaged.clear();
    if (!meta) {
        // It was lost. What is here counts as changed now, or an older save would replace it.
        if (!records.IsNewPlayer())
            WriteMeta(time->Timestamp());
        return;
    }
    usersConflictDetected = meta->hasConflict;
    turnedDown = meta->turnedDown;
    uploadedTime = meta->lastSaveTime;
    records.damaged = {meta->damaged.begin(), meta->damaged.end()};
    shouldClearOld = meta->clearOld.value_or(false);
    if (shouldClearOld)
        records.Forget();
}
void CloudStorageImpl::WriteMeta(std::int64_t saveTime) {
    localStorage->Put(MetaInfoKey,
        CloudStorageMetaInfo{saveTime, usersConflictDetected, turnedDown,
            {records.damaged.begin(), records.damaged.end()}, shouldClearOld ? std::optional(true) : std::nullopt});
}
// Later than what the server has: saves are told apart by the second.
std::int64_t CloudStorageImpl::ChangeTime() const { return std::max(time->Timestamp(), uploadedTime + 1); }
std::int64_t CloudStorageImpl::LastSaveTime() {
    auto meta = localStorage->GetIfSound<CloudStorageMetaInfo>(MetaInfoKey);
    return meta ? meta->lastSaveTime : 0;
}

bool CloudStorageImpl::Read(std::string_view key, const Type& type, void* value) {
    return localStorage->Read(Local(key), type, value);
}
bool CloudStorageImpl::ReadIfSound(std::string_view key, const Type& type, void* value) {
    bool read = localStorage->ReadIfSound(Local(key), type, value);
    if (!read && HoldsAny(localStorage->GetSerialized(Local(key))) && records.damaged.emplace(key).second)
        WriteMeta(LastSaveTime());
    return read;
}

void CloudStorageImpl::Write(std::string_view key, const Type& type, const void* value) {
    if (IsFrozen())
        return;
    localStorage->Write(Local(key), type, value);
    WriteMeta(ChangeTime());
    changedKeys.emplace(key);
}

bool CloudStorageImpl::Remove(std::string_view key) {
    WriteMeta(ChangeTime());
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
    localStorage->PutSerialized(Local(key), SaveFromWire(text));
}

Storage::Texts CloudStorageImpl::Data() {
    Texts all;
    for (auto& [key, text] : localStorage->Data())
        all.insert_or_assign(std::string(WithoutPrefix(key)), text);
    return all;
}

// Also on the server, as soon as it hears of it.
void CloudStorageImpl::Clear() {
    bool wasGuests = owner.IsGuests();
    localStorage->Clear();
    owner.Expect(wasGuests ? "" : account);
    changedKeys.clear();
    records.Forget();
    shouldClearOld = true;
    WriteMeta(ChangeTime());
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
    ChangeAll();
    Upload(true);
}

void CloudStorageImpl::ChangeAll() {
    for (auto& [key, text] : localStorage->Data())
        changedKeys.emplace(WithoutPrefix(key));
}

void CloudStorageImpl::Upload(bool immediatly) {
    serverHasAll = false;
    if (playerChooses || isGuests || rpc->SilenceMode())
        return;
    if (shouldClearOld)
        ChangeAll();  // the server keeps nothing else
    PutSaveArguments arguments;
    for (auto& key : changedKeys) {
        auto text = localStorage->GetSerialized(Local(key));
        if (text && !records.damaged.contains(key) && (started || records.Reads(key)))
            arguments.data.emplace(key, SaveToWire(std::move(*text)));
    }
    arguments.created = uploadedTime = LastSaveTime();
    arguments.deviceId = auth->DeviceId();
    arguments.clearBeforePut = shouldClearOld;
    rpc->TakeBack(ComponentName, PutSaveMethod);  // one that still waits is contained in this one
    if (immediatly)
        rpc->SendImmediately(ComponentName, PutSaveMethod, arguments);
    else
        rpc->Send(ComponentName, PutSaveMethod, arguments);
}

void CloudStorageImpl::onPutSave() {
    serverHasAll = !rpc->IsWaiting(ComponentName, PutSaveMethod);
    if (!std::exchange(shouldClearOld, false))
        return;
    turnedDown = 0;
    WriteMeta(LastSaveTime());
}

// ---- the server's answer ----
Profile CloudStorageImpl::Offered(const ReceiveSaveArguments& arguments) const {
    auto profile = arguments.conflict ? arguments.conflict->serverProfile : Profile{};
    profile.saveTime = arguments.conflict ? arguments.conflict->serverTime : time->Timestamp();
    profile.collections = arguments.save;
    return profile;
}

// What is damaged here is looked for on the server before the game starts.
void CloudStorageImpl::GetReady() {
    agreed = true;
    if (started)
        BelongsTo(account);
    if (records.Doubtful().empty()) {
        ready = true;
        return;
    }
    copyAsked = true;
    rpc->SendImmediately(ComponentName, GetSaveMethod, GetSaveArguments{});  // as a device without a save: it gets all
}

void CloudStorageImpl::Mend(const ReceiveSaveArguments& copy) {
    if (!records.Mend(copy.save))
        return LetPlayerChoose(Offered(copy));
    for (auto& [key, text] : Data())
        if (!copy.save.contains(key))  // held back while it counted as damaged
            changedKeys.insert(key);
    WriteMeta(LastSaveTime());
    localStorage->Save(true);
    ready = true;
}

void CloudStorageImpl::onGetSave(const ReceiveSaveArguments& arguments) {
    if (std::exchange(copyAsked, false) && arguments.result != "conflict")
        return Mend(arguments);
    if (auto unwanted = std::exchange(turnedDown, 0);
        unwanted && arguments.conflict && arguments.conflict->serverTime == unwanted) {
        // The player has chosen already, but the upload was lost.
        turnedDown = unwanted;
        shouldClearOld = true;
        SendAll();
        return GetReady();
    }
    if (arguments.result == "save") {
        bool changes = std::any_of(arguments.save.begin(), arguments.save.end(),
            [&](auto& pair) { return localStorage->GetSerialized(Local(pair.first)) != SaveFromWire(pair.second); });
        // The running game would write its own states between the server's.
        if (started && changes)
            return LetPlayerChoose(Offered(arguments));
        for (auto& [key, text] : Received(arguments.save)) {
            localStorage->PutSerialized(Local(key), text);
            if (records.Reads(key))
                records.damaged.erase(key);
        }
        if (arguments.conflict)
            WriteMeta(uploadedTime = arguments.conflict->serverTime);
        localStorage->Save(true);
        if (!arguments.conflict)
            return GetReady();
        // By this the server knows that it has arrived. Without it, what is sent next would count as another farm.
        rpc->SendImmediately(ComponentName, GetSaveMethod, GetSaveArguments{uploadedTime, false});
    } else if (arguments.result == "ok")
        GetReady();
    else if (arguments.result == "conflict" && arguments.conflict)
        ResolveConflict(*arguments.conflict);
}

void CloudStorageImpl::ResolveConflict(const ConflictArguments& conflict) {
    auto profile = conflict.serverProfile;
    profile.collections = conflict.serverSave;
    profile.saveTime = offeredTime = conflict.serverTime;
    if (conflict.serverSave.empty())
        isGuests = false;  // the account has no farm yet
    if (usersConflictDetected || isGuests) {
        ready = playerChooses = true;
        rpc->Paused = true;  // the level of this save isn't the other's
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
    GetReady();
}

void CloudStorageImpl::LetPlayerChoose(Profile profile) {
    ready = playerChooses = usersConflictDetected = true;
    offeredTime = profile.saveTime;
    WriteMeta(LastSaveTime());  // the next start asks again, should this one end before
    rpc->Paused = true;         // until one of the next two
    conflictDetected(profile);
}

Storage::Texts CloudStorageImpl::Received(const Texts& records) {
    auto texts = FromWire(records);
    Raise(world(), "beforeServerData", beforeServerData, texts);
    return texts;
}

void CloudStorageImpl::Replace(const Texts& collections, std::int64_t saveTime) {
    auto texts = Received(collections);
    localStorage->Clear();
    owner.Expect(account);
    records.damaged.clear();
    turnedDown = 0;
    uploadedTime = saveTime;
    WriteMeta(saveTime);
    for (auto& [key, text] : texts)
        localStorage->PutSerialized(Local(key), text);
    localStorage->Save(true);
}

void CloudStorageImpl::ApplyServerData(
    const Texts& collections, std::int64_t saveTime, std::function<void()> onFinished) {
    rpc->TakeBack(ComponentName, PutSaveMethod);  // nothing of the save that was turned down may follow
    changedKeys.clear();
    if (!offeredAccount.empty())
        account = std::exchange(offeredAccount, {});
    usersConflictDetected = playerChooses = shouldClearOld = isGuests = false;
    if (!account.empty() && owner.IsGuests())
        owner.SetGuestsAside();  // he finds his farm again when he signs out
    onResolveConflictFinished = std::move(onFinished);
    auto subscription = std::make_shared<int>();
    *subscription = localStorage->OnSave.Add(this, [this, subscription] {
        localStorage->OnSave.Remove(*subscription);
        SetFrozen(true);  // what the running game still holds is not to come back
        if (auto finished = std::exchange(onResolveConflictFinished, nullptr))
            finished();
    });
    Replace(collections, saveTime);
    SetFrozen(true);
    rpc->Paused = false;
}

// The account's own save may wait here, too.
void CloudStorageImpl::TurnDownWaiting() {
    Texts texts;
    for (auto& [key, text] : owner.Waiting(account))
        texts.insert_or_assign(std::string(WithoutPrefix(key)), text);
    if (!texts.empty())
        Raise(world(), "beforeLocalData", beforeLocalData, texts);
    owner.DropWaiting(account);
}

void CloudStorageImpl::ApplyLocalData(const Texts& turnedDownRecords) {
    Raise(world(), "beforeLocalData", beforeLocalData, FromWire(turnedDownRecords));
    if (!offeredAccount.empty())
        account = std::exchange(offeredAccount, {});
    TurnDownWaiting();
    BelongsTo(account);
    usersConflictDetected = playerChooses = false;
    records.damaged.clear();
    turnedDown = offeredTime;
    WriteMeta(LastSaveTime());  // or the next start would ask again
    shouldClearOld = true;      // nothing of the save that was turned down may stay
    SendAll();
    if (auto finished = std::exchange(onResolveConflictFinished, nullptr))
        finished();
    rpc->Paused = false;
}

}
