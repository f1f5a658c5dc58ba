/*
 * Decides which content bundles the player's level needs, and gets them from the cache or the
 * server. Activate starts a routine that prepares the cache, asks for the server's manifest, fills
 * the mandatory queue and performs it; FinishStart then lets the game begin or asks for a
 * connection. Later levels use the same queue, so their loading waits for the start to end.
 * Bundles for levels not yet reached, and late updates, go into an optional queue that a
 * background routine works off while the mandatory one is idle. StreamingManifest tells what must
 * be open, remoteManifest what can be fetched.
 */
#include "content/AssetBundleManager.h"
#include "engine/assets/Assets.h"
#include "engine/base/Files.h"
#include "engine/base/Number.h"
#include "engine/console/Console.h"
#include "engine/net/Network.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/Check.h"
#include "framework/core/PlatformRemoteService.h"
#include "framework/core/Tools.h"
#include <algorithm>

namespace Bramblewick::AssetBundles {

using namespace Engine;

static constexpr float backgroundPause = 15, longestPause = 3600, manifestPause = 60, watchPeriod = 2;  // seconds

static bool Contains(const std::vector<std::string>& list, const std::string& text) {
    return std::ranges::find(list, text) != list.end();
}

// ---- made once ----
AssetBundleManager& AssetBundleManager::Of(World& world) {
    if (auto* there = world.FindService<AssetBundleManager>())
        return *there;
    // Added to the world before Start, which relies on world().
    auto& made = world.AddService(std::make_unique<AssetBundleManager>());
    made.Start();
    return made;
}

void AssetBundleManager::Start() {
    userGroup.SetWorld(world());
    ABCache.SetWorld(world());
    mandatoryRequestQueue.SetWorld(world());
    mandatoryRequestQueue.ProgressChanged.Add(this, [this](float progress) { ProgressChanged(progress); });
    ABCache.freeDiskSpace = [this] { return PlatformRemoteService::GetFreeDiskSpace(world().dataFolder); };
    isNetworkReachable = [this] { return IsNetworkReachable(ABLoader().Url); };
    // The service is looked up at each read, so it may be added after this point; until then
    // nothing is found.
    world().scenes.readElsewhere = [this](const std::string& path) {
        auto* assets = world().FindService<Assets>();
        return assets ? assets->ReadText(path) : std::nullopt;
    };
    currentSagaLevel = LoadSagaLevel();
    auto& console = Console::Of(*this);
    console.Add(this, "IsContentReady", "Whether a level's content is in memory",
        [this](int sagaLevel) { return IsContentReady(sagaLevel); });
    console.Add(this, "BundlesToBeLoaded", "What is missing for a level",
        [this](int sagaLevel) { return BundlesToBeLoaded(sagaLevel); });
    console.Add(this, "LoadAdditionalContentFor", "Loads what is missing for a level",
        [this](int sagaLevel) { LoadAdditionalContentFor(sagaLevel); });
}

Lodestar::AssetBundleLoader& AssetBundleManager::ABLoader() {
    return *world().FindService<Core>()->AssetBundleLoader();
}

// ---- the start ----
void AssetBundleManager::Activate(std::function<void()> onComplete) {
    if (currentVersion.empty())
        currentVersion = world().FindService<Core>()->LoadConfig()->Version.currentVersion;
    // Makes a repeated Activate begin anew instead of running beside the earlier start.
    StopProcesses();
    watch = StartRoutine(WatchConnection());
    startUpProcess = StartRoutine(StartUp(std::move(onComplete)));
}

// Before the requests that they perform may go.
void AssetBundleManager::StopProcesses() {
    for (auto* process : {&startUpProcess, &watch, &backgroundLoadingProcess, &additionalContentLoadingProcess})
        if (*process) {
            StopRoutine(*process);
            process->reset();
        }
    ABLoader().InterruptServerLoading();
    mandatoryRequestQueue.Clear();
    optionalRequestQueue.clear();
    additionalContentLoadingLevel = 0;
    remoteManifest.reset();
    // The list is emptied before the calls, so a callback may ask for content again without
    // changing the list being walked.
    for (auto& call : std::exchange(onAdditionalContentLoaded, {}))
        call(false);
}

// The early returns below neither call onComplete nor InitializationFinished; the player is left
// with the window or error that was raised.
Routine AssetBundleManager::StartUp(std::function<void()> onComplete) {
    auto result = AssetBundleError::NoError;
    // The callback writes to a local of this routine, which stays alive because Init is awaited
    // here.
    co_await ABCache.Init([&result](AssetBundleError error) { result = error; },
        [this](const ABManifest::Bundle& bundle) { return IsBundleForMyGroup(bundle); }, &IsBundleSmall);
    if (result == AssetBundleError::InsufficientSpace) {
        onSpaceNeeded();
        co_return;
    }
    if (result != AssetBundleError::NoError) {
        Log::Error("Unknown asset bundle cache initialization error: {0}", result);
        OnBroken();
        co_return;
    }
    if (ABCache.Manifest)
        contentVersion = ABCache.Manifest->version;

    // The flag is true only if a bundle needed for this level is neither open nor in the cache.
    LoadManifestRequest request(ABLoader(), !IsCacheWhole());
    request.SetWorld(world());
    co_await request.Perform();
    if (request.Manifest) {
        UseRemoteManifest(std::move(*request.Manifest));
        CheckForUpdates();
    } else
        LoadAllFromCache();
    // Both branches above only fill the queue; the loading happens here.
    co_await LoadWaiting([this, onComplete](AssetBundleError error) { FinishStart(error, onComplete); });
    InitializationFinished();
}

// Runs when the mandatory queue has ended. Success of the requests isn't enough: what the level
// needs is worked out again, and one bundle that isn't open keeps the game from starting.
void AssetBundleManager::FinishStart(AssetBundleError error, const std::function<void()>& onComplete) {
    if (error == AssetBundleError::Interrupted || error == AssetBundleError::InsufficientSpace)
        return;  // their windows are open
    if (error != AssetBundleError::NoError)
        return onConnectionNeeded();
    if (auto missing = BundlesToBeLoaded(currentSagaLevel); !missing.empty()) {
        Log::Warning("App cannot start, asset bundle {0} is absent", missing[0]);
        return onConnectionNeeded();
    }
    onComplete();
    // The new version is recorded only when nothing of it is outstanding for this level. If one
    // update failed, the game still starts, but the cache and contentVersion keep the old version.
    if (!remoteManifest || remoteIsOlder || remoteManifest->bundles.empty() ||
        !GetBundlesToUpdate(currentSagaLevel).empty())
        return;  // what is here isn't that version
    ABCache.SetManifestVersion(remoteManifest->version);
    contentVersion = remoteManifest->version;
}

// The way without a server manifest: everything in the cache is queued, whatever its level or
// group.
void AssetBundleManager::LoadAllFromCache() {
    if (!ABCache.Manifest)
        return;
    for (auto& bundle : ABCache.Manifest->bundles)
        if (ABCache.HasBundleInCache(bundle.Path()))
            mandatoryRequestQueue.Add(FromCache(bundle.Path()));
}

// The manifest and the flag must change together, since HasCurrentCopy relies on the flag when it
// judges cached files.
void AssetBundleManager::UseRemoteManifest(ABManifest manifest) {
    remoteManifest = std::move(manifest);
    remoteIsOlder = IsRemoteManifestOutdated();
}

void AssetBundleManager::CheckForUpdates() {
    auto updates = GetBundlesToUpdate(currentSagaLevel);
    std::string list;
    for (auto& path : updates)
        list += (list.empty() ? "" : ", ") + path;
    Log::Info("Bundles to update: {0}", list);
    for (auto& bundle : remoteManifest->bundles) {
        // Bundles to update are left to PerformUpdating, so that they aren't queued twice.
        if (!bundle.enabled || !IsBundleForMyGroup(bundle) || Contains(updates, bundle.Path()))
            continue;
        // For a player on level 10, a current copy is opened from the cache whatever its level.
        // Otherwise a bundle for level 8 is queued for the start, and one for level 12 waits in
        // the background queue if that is allowed. The level 8 case arises only with an outdated
        // manifest; with a usable one the bundle is among the updates.
        if (HasCurrentCopy(bundle))
            mandatoryRequestQueue.Add(FromCache(bundle.Path()));
        else if (currentSagaLevel >= bundle.sagaLevel)
            mandatoryRequestQueue.Add(ForStart(bundle));
        else if (canDownloadInBackground)
            optionalRequestQueue.push_back(FromServer(bundle));
    }
    PerformUpdating();
    // What the program needs and the server doesn't offer.
    for (auto& path : BundlesToBeLoaded(currentSagaLevel))
        if (!mandatoryRequestQueue.Has(path) && ABCache.HasBundleInCache(path))
            mandatoryRequestQueue.Add(FromCache(path));
}

void AssetBundleManager::PerformUpdating() {
    for (auto& path : GetBundlesToUpdate(currentSagaLevel))
        if (!ABLoader().FindBundle(path))  // an open one changes with the next run: nobody waits for it now
            mandatoryRequestQueue.Add(ForStart(*remoteManifest->Find(path)));
}

// ---- the queues ----
// The program knows what it can't start without. What the server has besides may fail.
std::unique_ptr<AssetBundleLoaderRequest> AssetBundleManager::ForStart(const ABManifest::Bundle& bundle) {
    auto request = FromServer(bundle);
    request->IsNeeded = Contains(BundlesToBeLoaded(currentSagaLevel), bundle.Path());
    return request;
}

// The cache must have a manifest, which is dereferenced here. The request also gets a callback
// that makes the cache forget this bundle.
std::unique_ptr<AssetBundleLoaderRequest> AssetBundleManager::FromCache(const std::string& path) {
    auto* cached = ABCache.Manifest->Find(path);
    auto request = std::make_unique<LoadFromCacheRequest>(path, ABCache.GetCachedAssetsPath(path),
        cached ? cached->hashKey.value_or("") : "", ABLoader(), [this, path] { ABCache.ForgetBundle(path); });
    request->SetWorld(world());
    return request;
}

// The callback holds its own copy of the bundle, because remoteManifest may be replaced or reset
// while the request lives. Only a download without error is entered in the cache, under the path
// where no key is given.
std::unique_ptr<AssetBundleLoaderRequest> AssetBundleManager::FromServer(const ABManifest::Bundle& bundle) {
    auto request = std::make_unique<LoadFromServerRequest>(
        bundle, *this, ABCache.GetCachedAssetsPath(bundle.Path()), ABLoader(), [this, bundle](AssetBundleError error) {
            if (error == AssetBundleError::NoError)
                ABCache.SaveAssetBundleToCache(
                    bundle.Path(), bundle.key.value_or(bundle.Path()), bundle.hashKey.value_or(""));
        });
    request->SetWorld(world());
    // The copy on disk goes along as a request of its own, beside the download.
    if (ABCache.HasBundleInCache(bundle.Path()))
        request->CachedCopy = FromCache(bundle.Path());
    return request;
}

// Free space is measured once, as the queue starts. A lack of it opens its window before
// onComplete runs, which is why FinishStart can simply return on that error.
Routine AssetBundleManager::LoadWaiting(std::function<void(AssetBundleError)> onComplete) {
    co_await mandatoryRequestQueue.Perform(ABCache.freeDiskSpace(), [this, onComplete](AssetBundleError error) {
        if (error == AssetBundleError::InsufficientSpace)
            onSpaceNeeded();
        onComplete(error);
    });
}

void AssetBundleManager::StopLoading() {
    // Both are needed: one stops the downloads under way, the other the queue that would go on to
    // its next request.
    ABLoader().InterruptServerLoading();
    mandatoryRequestQueue.Interrupt();
}

// ---- which bundles ----
// An older server's copies are never current.
bool AssetBundleManager::HasCurrentCopy(const ABManifest::Bundle& bundle) const {
    return ABCache.HasBundleInCache(bundle.Path(), remoteIsOlder ? "" : bundle.hashKey.value_or(""));
}
// The player could start without any server.
bool AssetBundleManager::IsCacheWhole() {
    // Bundles already open aren't in this list, and an empty list counts as whole.
    return std::ranges::all_of(
        BundlesToBeLoaded(currentSagaLevel), [this](auto& path) { return ABCache.HasBundleInCache(path); });
}
// Asks whether the bundle is open in memory, not whether its file is in the cache; the two tests
// below ask about the file.
bool AssetBundleManager::WillBeLoadedMandatory(const ABManifest::Bundle& bundle, int sagaLevel) {
    return bundle.enabled && bundle.sagaLevel <= sagaLevel && IsBundleForMyGroup(bundle) &&
        !ABLoader().FindBundle(bundle.Path());
}
bool AssetBundleManager::WillBeUpdated(const ABManifest::Bundle& bundle, int sagaLevel) {
    return bundle.enabled && bundle.sagaLevel <= sagaLevel && IsBundleForMyGroup(bundle) && !HasCurrentCopy(bundle);
}
// Takes over where WillBeUpdated ends: on level 10, a bundle for level 10 is an update and one for
// level 11 is background work.
bool AssetBundleManager::CanBeLoadedInBackground(const ABManifest::Bundle& bundle, int sagaLevel) {
    return bundle.enabled && bundle.sagaLevel > sagaLevel && IsBundleForMyGroup(bundle) && !HasCurrentCopy(bundle);
}

// Keeps the manifest's order, which is the order of loading. Without a manifest the result is
// empty.
template <class F>
std::vector<std::string> AssetBundleManager::Paths(const std::optional<ABManifest>& manifest, F&& isChosen) {
    std::vector<std::string> paths;
    if (manifest)
        for (auto& bundle : manifest->bundles)
            if (isChosen(bundle))
                paths.push_back(bundle.Path());
    return paths;
}

std::vector<std::string> AssetBundleManager::GetBundlesToUpdate(int sagaLevel) {
    // True also when there is no remote manifest, so a path returned from here can be looked up in
    // it without a null check.
    if (IsRemoteManifestOutdated())
        return {};
    return Paths(remoteManifest, [&](auto& bundle) { return WillBeUpdated(bundle, sagaLevel); });
}

std::vector<std::string> AssetBundleManager::GetBundlesForBackgroundLoading(int sagaLevel) {
    if (!remoteManifest)
        Log::Warning("Cannot reach manifest.json to check for updates!");
    return Paths(remoteManifest, [&](auto& bundle) { return CanBeLoadedInBackground(bundle, sagaLevel); });
}

// The list comes from StreamingManifest, so a bundle that only the server knows never keeps a
// level from being ready.
std::vector<std::string> AssetBundleManager::BundlesToBeLoaded(int sagaLevel) {
    return Paths(ABCache.StreamingManifest, [&](auto& bundle) { return WillBeLoadedMandatory(bundle, sagaLevel); });
}

// Tells whether the server's manifest must not replace what is here. A missing manifest or an
// empty version counts as outdated; each reason is logged before true is returned.
bool AssetBundleManager::IsRemoteManifestOutdated() {
    if (!remoteManifest)
        return Log::Warning("Cannot reach manifest.json to check for updates!"), true;
    if (remoteManifest->version.empty())
        return Log::Warning("Remote manifest version is empty!"), true;
    if (std::ranges::count(remoteManifest->version, '.') != std::ranges::count(currentVersion, '.'))
        return Log::Info("Remote manifest outdated! Different version length!"), true;
    auto isOlderThan = [&](const std::string& version) {
        return Tools::CompareVersions(remoteManifest->version, version, 4) < 0;
    };
    if (!isOlderThan(currentVersion) && !(ABCache.StreamingManifest && isOlderThan(ABCache.StreamingManifest->version)))
        return false;
    return Log::Info("Remote manifest outdated!"), true;
}

// ---- later levels ----
bool AssetBundleManager::IsContentReady(int sagaLevel) {
    bool ready = BundlesToBeLoaded(sagaLevel).empty();
    world().journal.Write(Severity::Info, ready ? "Content ready" : "Content not ready");
    return ready;
}

void AssetBundleManager::LoadAdditionalContentFor(int sagaLevel) {
    LoadAdditionalContent(sagaLevel, [](bool success) {
        Log::Info(success ? "Additional content loading successful" : "Additional content loading failed");
    });
}

// Calls back at once if the level is ready. Otherwise the callback joins a shared list, and all
// who wait get the same result.
void AssetBundleManager::LoadAdditionalContent(int sagaLevel, std::function<void(bool)> onComplete) {
    if (IsContentReady(sagaLevel))
        return onComplete(true);
    onAdditionalContentLoaded.push_back(std::move(onComplete));
    // A load running for level 20 also serves a request for level 15. A request for level 25
    // replaces it, and the earlier callers then wait for that one.
    if (additionalContentLoadingLevel >= sagaLevel)
        return;  // the running one will do
    if (additionalContentLoadingProcess) {
        StopRoutine(additionalContentLoadingProcess);
        // During the start the old routine has only been waiting, and the queue belongs to
        // StartUp, so it must be left alone.
        if (!IsStarting()) {
            StopLoading();
            mandatoryRequestQueue.Clear();
        }
    }
    additionalContentLoadingLevel = sagaLevel;
    additionalContentLoadingProcess = StartRoutine(LoadAdditional(sagaLevel));
}

// The state is reset before the callbacks, so one of them may start the next load.
void AssetBundleManager::FinishAdditional(bool success) {
    additionalContentLoadingLevel = 0;
    additionalContentLoadingProcess.reset();
    for (auto& call : std::exchange(onAdditionalContentLoaded, {}))
        call(success);
}

Routine AssetBundleManager::LoadAdditional(int sagaLevel) {
    if (IsStarting())  // it performs the same queue
        co_await Until{[this] { return !IsStarting(); }};
    // Worked out after the wait, since the start may have opened some of these bundles.
    auto missing = BundlesToBeLoaded(sagaLevel);
    if (!remoteManifest) {
        LoadManifestRequest request(ABLoader());
        request.SetWorld(world());
        co_await request.Perform();
        if (request.Manifest)
            UseRemoteManifest(std::move(*request.Manifest));
    }
    for (auto& path : missing) {
        auto* bundle = remoteManifest ? remoteManifest->Find(path) : nullptr;
        // A cached copy is taken before the server's, even if its hash differs from the one in the
        // server's manifest.
        if (ABCache.HasBundleInCache(path))
            mandatoryRequestQueue.Add(FromCache(path));
        else if (bundle)
            mandatoryRequestQueue.Add(FromServer(*bundle));
        else {  // nobody has it
            // Drops the requests already queued for earlier paths: without this one the level
            // can't be ready anyway.
            mandatoryRequestQueue.Clear();
            LoadingFailed(path);
            FinishAdditional(false);
            co_return;
        }
    }
    co_await LoadWaiting([this, sagaLevel](AssetBundleError error) {
        FinishAdditional(error == AssetBundleError::NoError && BundlesToBeLoaded(sagaLevel).empty());
    });
}

void AssetBundleManager::ActivateBackgroundLoading() {
    canDownloadInBackground = true;
    // The routine is stopped before the queue is cleared, because it may be performing the front
    // request. LoadInBackground fills the queue anew, so clearing also prevents duplicates.
    if (backgroundLoadingProcess)
        StopRoutine(backgroundLoadingProcess);
    optionalRequestQueue.clear();
    backgroundLoadingProcess = StartRoutine(LoadInBackground());
}

Routine AssetBundleManager::LoadInBackground() {
    // Tries again every 60 seconds. With an empty Url the loop is skipped, both lists below come
    // out empty, and remoteManifest isn't dereferenced.
    while (!remoteManifest && !ABLoader().Url.empty()) {  // the start hasn't waited for it
        LoadManifestRequest request(ABLoader(), false);
        request.SetWorld(world());
        co_await request.Perform();
        if (request.Manifest)
            UseRemoteManifest(std::move(*request.Manifest));
        else
            co_await RealSeconds{manifestPause};
    }
    for (auto& path : GetBundlesForBackgroundLoading(currentSagaLevel))
        optionalRequestQueue.push_back(FromServer(*remoteManifest->Find(path)));
    for (auto& path : GetBundlesToUpdate(currentSagaLevel))  // the start has gone on without them
        optionalRequestQueue.push_back(FromServer(*remoteManifest->Find(path)));
    float pause = backgroundPause;
    while (true) {
        bool loaded = false, tried = false;
        // One request at a time, and only while the mandatory queue is idle and the disk would
        // keep more than the reserve. If any of this fails, the loop just waits and looks again.
        if (canDownloadInBackground && !mandatoryRequestQueue.Busy() && !optionalRequestQueue.empty() &&
            optionalRequestQueue.front()->AdditionalSpaceNeeded + LoadingQueue::reserveSpace <
                ABCache.freeDiskSpace()) {
            co_await optionalRequestQueue.front()->Perform();
            tried = true;
            loaded = optionalRequestQueue.front()->IsSuccessful;
            // A failed request moves to the back, and pop_front then removes the emptied slot it
            // left at the front.
            if (!loaded)  // the others don't wait for it
                optionalRequestQueue.push_back(std::move(optionalRequestQueue.front()));
            optionalRequestQueue.pop_front();
        }
        if (loaded) {
            pause = backgroundPause;
            continue;
        }
        co_await RealSeconds{pause};
        // Failures in a row give pauses of 15, 30, 60 seconds and so on up to 1920, then 3600. A
        // success sets it back to 15, and rounds in which nothing was tried leave it unchanged.
        if (tried)  // a broken one isn't to use up the player's data
            pause = std::min(2 * pause, longestPause);
    }
}

// ---- trouble ----
Routine AssetBundleManager::WatchConnection() {
    while (true) {
        co_await RealSeconds{watchPeriod};
        if (!mandatoryRequestQueue.Busy() || isNetworkReachable())
            continue;
        // Asked before StopLoading, which interrupts the queue that gives the answer.
        bool needed = mandatoryRequestQueue.InternetNeeded();
        StopLoading();
        if (needed)
            onConnectionNeeded();
        OnBadConnection();
    }
}

void AssetBundleManager::Restart() {
    // The listeners go first, so that stopping the processes no longer reaches them. The queue's
    // own link to ProgressChanged, made in Start, remains for those who subscribe later.
    ProgressChanged.Clear();
    LoadingStarted.Clear();
    LoadingFailed.Clear();
    LoadingSuccessful.Clear();
    StopProcesses();
    world().scenes.Load("StartScene");
}

// ---- the player's level ----
static std::string SagaLevelFile(const World& world) { return world.dataFolder + "/sagalevel.txt"; }

// Writes the file only; currentSagaLevel isn't changed here. Without a data folder nothing is
// stored.
void AssetBundleManager::SaveSagaLevel(int level) {
    std::string problem;
    if (!world().dataFolder.empty() && !WriteFile(SagaLevelFile(world()), std::to_string(level), &problem))
        Log::Error(problem);
}

// A missing file or a text that isn't a number gives level 1.
int AssetBundleManager::LoadSagaLevel() const {
    auto text = world().dataFolder.empty() ? std::nullopt : ReadFile(SagaLevelFile(world()));
    return Engine::ToNumber<int>(text.value_or("")).value_or(1);
}

}
