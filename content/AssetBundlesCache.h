#pragma once
#include "content/ABManifest.h"
#include "content/AssetBundleError.h"
#include "engine/scene/World.h"

namespace Bramblewick::AssetBundles {

// The bundles on this device, in the folder "AssetBundles" of the player's data, with a manifest that says what they
// are.
class AssetBundlesCache : public Engine::Object {
public:
    static constexpr const char* ManifestFile = "manifest.json";
    using Test = std::function<bool(const ABManifest::Bundle&)>;

    // At every start: brings the manifest up to date, removes what no longer belongs, and copies the bundles that came
    // with the program.
    Engine::Routine Init(std::function<void(AssetBundleError)> onComplete, Test isBundleForMyGroup, Test isBundleSmall);

    // With a hash: and it is the current one.
    bool HasBundleInCache(const std::string& path, const std::string& hash = {}) const;
    void SaveAssetBundleToCache(
        const std::string& path, const std::string& key, const std::string& hashKey);  // after its download
    void ForgetBundle(const std::string& path);  // a damaged one: removed, so that the next start fetches it
    void SetManifestVersion(const std::string& version);
    void SaveManifest();

    std::optional<ABManifest> Manifest;           // of the cache
    std::optional<ABManifest> StreamingManifest;  // of the package

    std::string FullAssetBundlesPath() const { return world().dataFolder + "/AssetBundles/"; }
    std::string GetCachedAssetsPath(const std::string& bundlePath) const { return FullAssetBundlesPath() + bundlePath; }
    std::string GetStreamingAssetsPath(const std::string& localPath) const {
        return world().assetFolder + "/packed/" + localPath;
    }
    static void CreateFolderIfNotExist(const std::string& filePath);
    std::function<int()> freeDiskSpace;  // in whole megabytes
private:
    AssetBundleError ReadManifests();
    void RemoveWrongFiles(const Test& isBundleForMyGroup, const Test& isBundleSmall);
    Engine::Routine CopyPackedBundle(const ABManifest::Bundle& bundle, AssetBundleError& result);
};

}
