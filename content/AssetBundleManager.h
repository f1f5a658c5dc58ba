#pragma once
#include "content/AssetBundlesCache.h"
#include "content/LoadRequests.h"
#include "content/UserGroup.h"
#include "engine/base/Json.h"
#include <deque>

namespace Engine {
class Template;
}

namespace Bramblewick::AssetBundles {

// What the window that waits for new levels works against.
struct AdditionalContentLoader {
    Engine::Event<float> ProgressChanged;  // 0..1 of what is being loaded
    virtual void LoadAdditionalContent(int sagaLevel, std::function<void(bool success)> onComplete) = 0;

protected:
    ~AdditionalContentLoader() = default;
};

// The game's content: decides which bundles the player needs, brings them into memory from the disk or the content
// server, and finds assets by path, first among the built-in resources, then in the bundle of a key. Both may hold a
// variant for the player's group, below "group_NAME/". It is there before the core, and outlives it.
class AssetBundleManager : public Engine::Service, public AdditionalContentLoader, public AssetBundleLoadingCallback {
public:
    static AssetBundleManager& Of(Engine::World& world);  // made when first asked for

    // ---- assets; null with nothing said when there is none and no bundle was named ----
    // A record with REFLECT from PATH.json. One that can't be read is null, too, with a line that says why.
    template <class T> std::unique_ptr<T> ResourceLoad(
        std::string_view path, std::string_view bundle = {}, bool* loadFromBundle = nullptr) {
        auto asset = std::make_unique<T>();
        if constexpr (std::is_base_of_v<Engine::Object, T>)
            asset->SetWorld(world());
        if (!LoadRecord(Engine::TypeOf<T>(), asset.get(), path, bundle, loadFromBundle))
            asset.reset();
        return asset;
    }
    // A file as it is: "strings.tsv".
    std::optional<std::string> ResourceText(
        std::string_view file, std::string_view bundle = {}, bool* loadFromBundle = nullptr);
    std::optional<std::string> BundleResourceText(std::string_view file, std::string_view bundle);
    // templates/PATH.json, built in or of any open bundle
    const Engine::Template* ResourceTemplate(std::string_view path);
    std::string GetGroupedResourcePath(std::string_view path) {
        return "group_" + userGroup.Value() + "/" + std::string(path);
    }
    // Once the bundle of this path is open, however long that takes; asked every so many seconds.
    void WaitForBundle(const std::string& bundlePath, float updateDelay, std::function<void()> onOpen);
    void LoadAssetAsync(const std::string& assetPath, const std::string& bundlePath, float updateDelay,
        std::function<void(std::optional<std::string>)> onLoaded);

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
    using Requests = std::deque<std::unique_ptr<AssetBundleLoaderRequest>>;
    using Completion = std::function<void(AssetBundleError)>;
    void Start();  // by Of
    bool LoadRecord(
        const Engine::Type& type, void* asset, std::string_view path, std::string_view bundle, bool* loadFromBundle);
    Engine::Routine StartUp(std::function<void()> onComplete);
    Engine::Routine LoadMandatory(Completion onComplete);
    Engine::Routine LoadAdditional(int sagaLevel);
    Engine::Routine LoadInBackground();
    Engine::Routine WatchConnection();
    Engine::Routine WaitFor(std::string bundlePath, float updateDelay, std::function<void()> onOpen);
    void LoadAllFromCache();
    void CheckForUpdates();
    void AddFromCache(const ABManifest::Bundle& bundle);
    void AddFromServer(const ABManifest::Bundle& bundle, Requests& queue);
    void FinishStart(AssetBundleError error, const std::function<void()>& onComplete);
    void FinishAdditional(bool success);
    void StopProcesses();
    template <class F> std::vector<std::string> Paths(const std::optional<ABManifest>& manifest, F&& isChosen);

    std::optional<ABManifest> remoteManifest;  // of the content server, in this start
    std::string currentVersion, contentVersion = "none";
    int currentSagaLevel = 1;
    Requests mandatoryRequestQueue, optionalRequestQueue;
    bool isInternetNeeded = false, isLoadingMandatoryBundles = false, canDownloadInBackground = false;
    std::vector<std::function<void(bool)>> onAdditionalContentLoaded;
    Engine::RoutineHandle additionalContentLoadingProcess, backgroundLoadingProcess, startUpProcess, watch;
    int additionalContentLoadingLevel = 0;
};

}

namespace Bramblewick {
using AssetBundles::AssetBundleManager;
}
