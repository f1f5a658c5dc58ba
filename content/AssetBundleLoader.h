#pragma once
#include "content/ContentBundle.h"
#include "engine/net/Http.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Core.h"
#include <set>

namespace Lodestar {

// What is known beforehand of a download; a file that differs is thrown away.
struct ExpectedBundle {
    std::int64_t size = -1;
    std::string hash;
    int patience = 15000;  // milliseconds without a byte
};

// Downloads content bundles, opens them, and keeps what is open until the game ends: their files can then be found by
// the engine like the built-in ones, and by name here. Made by Core::AssetBundleLoader.
class AssetBundleLoader : public LodestarBehaviour, public BundleAssets {
public:
    using Config = AssetBundleLoaderConfig;
    using Bundle = Bramblewick::AssetBundles::ContentBundle;
    using Complete = std::function<void(bool open)>;  // true: open under that name
    using Progress = std::function<void(float share)>;

    using Expected = ExpectedBundle;
    // To savePath, which keeps what it has until the new file is there whole.
    void LoadAssetBundle(const std::string& name, Complete onComplete, Progress onProgress, const std::string& savePath,
        Expected expected = {});
    void LoadAssetBundleFromFile(const std::string& name, const std::string& path, Complete onComplete,
        Progress onProgress = {}, const std::string& expectedHash = {});
    void InterruptServerLoading();                    // running downloads stop within a tenth of a second
    bool DiskWasFull() const { return diskWasFull; }  // when the last download failed

    std::string Url;  // of the content server; empty: there is none
    std::vector<std::string> LoadedBundlesKeys() const;
    const Bundle* FindBundle(const std::string& name) const;

    // ---- single files of a bundle ----
    // Throws InvalidOperationException when it isn't open; one that is absent is an error line, unless silent.
    std::optional<std::string> LoadByName(
        const std::string& name, std::string_view asset);  // "icon" or "icon.png", in any folder
    std::optional<std::string> LoadByPath(const std::string& name, std::string_view path);
    std::optional<std::string> LoadByType(
        const std::string& name, std::string_view extension);  // the first one; silent
    std::optional<std::string> LoadFromResources(const std::string& name, std::string_view path);  // below "resources/"
    std::optional<std::string> ReadAsset(
        std::string_view bundle, std::string_view path) override;  // the same with .json, silent

    COMPONENT(AssetBundleLoader, LodestarBehaviour, BundleAssets)
protected:
    void OnAwake() override;

private:
    Engine::Routine Download(
        std::string name, Complete onComplete, Progress onProgress, std::string savePath, Expected expected, int id);
    Engine::Routine Open(
        std::string name, std::string path, Complete onComplete, Progress onProgress, std::string expectedHash);
    void Add(const std::string& name, std::shared_ptr<Bundle> bundle);
    Bundle& Opened(const std::string& name);
    std::optional<std::string> First(const std::string& name, std::string_view asked, const char* missing,
        const std::function<bool(const std::string& path)>& fits);

    std::map<std::string, std::shared_ptr<Bundle>> loadedBundles;
    std::set<int> loadingFromServerIds, interruptedIds;
    int lastLoadingId = 0;
    bool diskWasFull = false;
};

}
