#pragma once
#include "content/AssetBundlesCache.h"
#include "content/AssetLookup.h"
#include "content/LoadingQueue.h"
#include "content/UserGroup.h"

namespace Bramblewick::AssetBundles {

// What the window that waits for new levels works against.
struct AdditionalContentLoader {
    Engine::Event<float> ProgressChanged;  // 0..1 of what is being loaded
    virtual void LoadAdditionalContent(int sagaLevel, std::function<void(bool success)> onComplete) = 0;

protected:
    ~AdditionalContentLoader() = default;
};

// The game's content: decides which bundles the player needs, and brings them into memory from the disk or the content
// server. It is there before the core, and outlives it. Who only reads data asks for AssetLookup or UserGroup.
class AssetBundleManager : public Engine::Service,
                           public AssetLookup,
                           public AdditionalContentLoader,
                           public AssetBundleLoadingCallback {
public:
    static AssetBundleManager& Of(Engine::World& world);  // made when first asked for

    // ---- AssetLookup ----
    std::optional<std::string> ResourceText(
        std::string_view file, std::string_view bundle = {}, bool* loadFromBundle = nullptr) override;
    std::optional<std::string> BundleResourceText(std::string_view file, std::string_view bundle) override;
    const Engine::Template* ResourceTemplate(std::string_view path) override;
    void WaitForBundle(const std::string& bundlePath, float updateDelay, std::function<void()> onOpen) override;
    void LoadAssetAsync(const std::string& assetPath, const std::string& bundlePath, float updateDelay,
        std::function<void(std::optional<std::string>)> onLoaded) override;
    std::string GetGroupedResourcePath(std::string_view path) {
        return "group_" + userGroup.Value() + "/" + std::string(path);
    }

    // ---- the start ----
    // Brings the content for the saved saga level into memory. onComplete isn't called when a window has to help first.
    void Activate(std::function<void()> onComplete);
    Engine::Event<const std::string&> LoadingStarted, LoadingFailed;  // a download, by its bundle's path
    Engine::Event<const std::string&, float> LoadingSuccessful;       // and its seconds
    Engine::Event<> InitializationFinished, OnBadConnection;
    Engine::Event<> OnBroken;                                             // what came with the program can't be used
    bool isFirstStart = true;                                             // of the program's life: with logos
    const std::string& ContentVersion() const { return contentVersion; }  // "none" before the first manifest

    // ---- later levels ----
    bool IsContentReady(int sagaLevel);
    std::vector<std::string> BundlesToBeLoaded(int sagaLevel);
    void LoadAdditionalContent(int sagaLevel, std::function<void(bool success)> onComplete) override;
    void LoadAdditionalContentFor(int sagaLevel);  // and says in the log how it went
    void ActivateBackgroundLoading();  // from now on the content of higher levels comes while the player plays
    bool UpdateAvailable() { return !GetBundlesToUpdate(currentSagaLevel).empty(); }
    void PerformUpdating();
    void StopLoading();

    // The player's level, for a start that knows no save yet. Written at once, read once.
    void SaveSagaLevel(int level);
    int LoadSagaLevel() const;

    // The player has to help; whoever shows windows listens.
    Engine::Event<> onConnectionNeeded, onSpaceNeeded;
    void Restart();  // the first scene, from its beginning

    AssetBundlesCache ABCache;
    Lodestar::AssetBundleLoader& ABLoader();
    UserGroup userGroup;
    std::function<bool()> isNetworkReachable;  // by the device; a test may have its own

    // ---- which bundles ----
    bool IsBundleForMyGroup(const ABManifest::Bundle& bundle) {
        return !bundle.userGroup || *bundle.userGroup == userGroup.Value();
    }
    static bool IsBundleSmall(const ABManifest::Bundle& bundle) { return bundle.FileSizeInMegabytes() < 1; }
    bool WillBeLoadedMandatory(const ABManifest::Bundle& bundle, int sagaLevel);    // not open yet
    bool WillBeUpdated(const ABManifest::Bundle& bundle, int sagaLevel);            // no current copy on the disk
    bool CanBeLoadedInBackground(const ABManifest::Bundle& bundle, int sagaLevel);  // the same, for a later level
    std::vector<std::string> GetBundlesToUpdate(int sagaLevel);
    std::vector<std::string> GetBundlesForBackgroundLoading(int sagaLevel);
    bool IsRemoteManifestOutdated();

    void OnLoadingStarted(const std::string& path) override { LoadingStarted(path); }
    void OnLoadingFailed(const std::string& path) override { LoadingFailed(path); }
    void OnLoadingSuccessful(const std::string& path, float seconds) override { LoadingSuccessful(path, seconds); }

private:
    void Start();  // by Of
    Engine::World& Home() override { return world(); }
    bool LoadRecord(const Engine::Type& type, void* asset, std::string_view path, std::string_view bundle,
        bool* loadFromBundle) override;
    Engine::Routine StartUp(std::function<void()> onComplete);
    Engine::Routine LoadAdditional(int sagaLevel);
    Engine::Routine LoadInBackground();
    Engine::Routine WatchConnection();
    Engine::Routine WaitFor(std::string bundlePath, float updateDelay, std::function<void()> onOpen);
    void LoadAllFromCache();
    void CheckForUpdates();
    void UseRemoteManifest(ABManifest manifest);
    bool HasCurrentCopy(const ABManifest::Bundle& bundle) const;
    bool IsCacheWhole();
    std::unique_ptr<AssetBundleLoaderRequest> FromCache(const std::string& bundlePath);
    std::unique_ptr<AssetBundleLoaderRequest> FromServer(const ABManifest::Bundle& bundle);
    std::unique_ptr<AssetBundleLoaderRequest> ForStart(const ABManifest::Bundle& bundle);
    Engine::Routine LoadWaiting(std::function<void(AssetBundleError)> onComplete);
    void FinishStart(AssetBundleError error, const std::function<void()>& onComplete);
    void FinishAdditional(bool success);
    void StopProcesses();
    bool IsStarting() const { return startUpProcess && !startUpProcess->Done(); }
    template <class F> std::vector<std::string> Paths(const std::optional<ABManifest>& manifest, F&& isChosen);

    std::optional<ABManifest> remoteManifest;  // of the content server, in this start
    bool remoteIsOlder = false;                // than the program: it updates nothing
    std::string currentVersion, contentVersion = "none";
    int currentSagaLevel = 1;
    LoadingQueue mandatoryRequestQueue;
    std::deque<std::unique_ptr<AssetBundleLoaderRequest>> optionalRequestQueue;
    bool canDownloadInBackground = false;
    std::vector<std::function<void(bool)>> onAdditionalContentLoaded;
    Engine::RoutineHandle additionalContentLoadingProcess, backgroundLoadingProcess, startUpProcess, watch;
    int additionalContentLoadingLevel = 0;
};

}

namespace Bramblewick {
using AssetBundles::AssetBundleManager;
}
