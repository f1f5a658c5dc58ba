#pragma once
#include "content/ABManifest.h"
#include "content/AssetBundleError.h"
#include "content/AssetBundleLoader.h"

namespace Bramblewick::AssetBundles {

// Hears how the download of a bundle goes.
struct AssetBundleLoadingCallback {
    virtual void OnLoadingStarted(const std::string& bundlePath) = 0;
    virtual void OnLoadingFailed(const std::string& bundlePath) = 0;  // after all attempts
    virtual void OnLoadingSuccessful(const std::string& bundlePath, float seconds) = 0;

protected:
    ~AssetBundleLoadingCallback() = default;
};

// One piece of content work, performed once.
class AssetBundleLoaderRequest : public Engine::Object {
public:
    std::string BundlePath;
    bool IsSuccessful = false;  // these two once Perform has ended
    AssetBundleError Error = AssetBundleError::NoError;
    int AdditionalSpaceNeeded = 0, DataSize = 0;  // megabytes
    bool IsNeeded = true;  // otherwise the player goes on without it, after one attempt, and it may come later
    // Of an update: what is here already, to be loaded instead when the update doesn't come soon.
    std::unique_ptr<AssetBundleLoaderRequest> CachedCopy;
    Engine::Event<const std::string&, float> ProgressChanged;  // bundle path, 0..1

    virtual bool InternetNeeded() const { return true; }
    virtual Engine::Routine Perform() = 0;
    virtual std::string ToString() const = 0;
    void Interrupt() { isInterrupting = true; }  // before the next attempt
protected:
    AssetBundleLoaderRequest(std::string path, Lodestar::AssetBundleLoader& loader)
        : BundlePath(std::move(path)), abLoader(loader) {}
    auto OnLoadProgress() {
        return [alive = Engine::Ptr<AssetBundleLoaderRequest>(this)](float progress) {
            if (alive)
                alive->ProgressChanged(alive->BundlePath, progress);
        };
    }
    Lodestar::AssetBundleLoader& abLoader;
    bool isInterrupting = false;
};

// The content server's manifest, in up to three attempts of five seconds; in one shorter one when it isn't urgent.
class LoadManifestRequest : public AssetBundleLoaderRequest {
public:
    explicit LoadManifestRequest(Lodestar::AssetBundleLoader& loader, bool urgent = true)
        : AssetBundleLoaderRequest("manifest", loader), attemptsMax(urgent ? 3 : 1), timeOut(urgent ? 5000 : 3000) {}
    std::optional<ABManifest> Manifest;  // once performed; nothing when all attempts failed
    Engine::Routine Perform() override;
    std::string ToString() const override { return "Loading manifest"; }

private:
    int attemptsMax, timeOut;  // milliseconds
};

// A bundle that is on the disk already. One that turns out to be damaged counts as done, but isn't open then.
class LoadFromCacheRequest : public AssetBundleLoaderRequest {
public:
    LoadFromCacheRequest(std::string path, std::string file, std::string hash, Lodestar::AssetBundleLoader& loader,
        std::function<void()> onDamaged)
        : AssetBundleLoaderRequest(std::move(path), loader), file(std::move(file)), hash(std::move(hash)),
          onDamaged(std::move(onDamaged)) {}
    bool InternetNeeded() const override { return false; }
    Engine::Routine Perform() override;
    std::string ToString() const override { return "Loading from cache: " + BundlePath; }

private:
    std::string file, hash;
    std::function<void()> onDamaged;
};

// A bundle from the content server into the cache, in up to three attempts; in one when the player can do without.
class LoadFromServerRequest : public AssetBundleLoaderRequest {
public:
    LoadFromServerRequest(const ABManifest::Bundle& bundle, AssetBundleLoadingCallback& callback,
        std::string bundleSavePath, Lodestar::AssetBundleLoader& loader,
        std::function<void(AssetBundleError)> onBundleLoaded = {});
    Engine::Routine Perform() override;
    std::string ToString() const override { return "Loading from server:" + BundlePath; }

private:
    std::string savePath;
    Lodestar::AssetBundleLoader::Expected expected;
    AssetBundleLoadingCallback& loadingCallback;
    std::function<void(AssetBundleError)> onComplete;
};

}
