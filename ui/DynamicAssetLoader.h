#pragma once
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/Core.h"
#include <set>

namespace Bramblewick {

// Which file of window templates comes with which content bundle. One that is built into the program is read
// at the start.
class DynamicAssetSettings : public BaseSettingsAsset {
public:
    struct Entry {
        std::string key;          // the bundle whose arrival loads the file; one entry each
        std::string assetPath;    // a SceneObjectsContainer: "windows/general"
        std::string assetBundle;  // where the file is; empty: built in
        REFLECT(key, assetPath, assetBundle)
    };
    std::vector<Entry> containerSettings;
    REFLECT(containerSettings)
};

// The templates of all windows by their ids, as the loaded content knows them.
struct IAssetLoader {
    virtual const Engine::Template* GetAsset(std::string_view id) = 0;  // nullptr when there is none
    virtual bool IsAssetReady(std::string_view id) const = 0;
    virtual std::vector<std::string> AssetIds() const = 0;

protected:
    ~IAssetLoader() = default;
};

class DynamicAssetLoader : public Engine::Object, public IAssetLoader {
public:
    const Engine::Template* GetAsset(std::string_view id) override;
    bool IsAssetReady(std::string_view id) const override { return assets.contains(id); }
    std::vector<std::string> AssetIds() const override;
    void OnInjected() override;

private:
    bool IsBundleOpen(const std::string& key) const;
    void LoadContainer(const DynamicAssetSettings::Entry& entry);

    Engine::Dependency<DynamicAssetSettings> settings{this};
    std::set<std::string> loadedContainers;                  // by their entries' keys
    std::map<std::string, std::string, std::less<>> assets;  // a template's path by its id
};

}
