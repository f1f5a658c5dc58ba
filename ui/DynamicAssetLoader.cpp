#include "ui/DynamicAssetLoader.h"
#include "content/AssetBundleLoader.h"
#include "content/AssetBundleManager.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/Log.h"

namespace Bramblewick {

using Entry = DynamicAssetSettings::Entry;

void DynamicAssetLoader::OnInjected() {
    auto& manager = AssetBundleManager::Of(world());
    std::set<std::string> keys;
    for (auto& entry : settings->containerSettings)
        if (!keys.insert(entry.key).second)
            Log::Error("Dynamic Asset Settings error: key duplicating");  // the later file would be missing at times
        else if (manager.ResourceText(entry.assetPath + ".json") || IsBundleOpen(entry.key))
            LoadContainer(entry);
    manager.LoadingSuccessful.Add(this, [this](const std::string&, float) {
        for (auto& entry : settings->containerSettings)
            if (!loadedContainers.contains(entry.key) && IsBundleOpen(entry.key))
                LoadContainer(entry);
    });
}

bool DynamicAssetLoader::IsBundleOpen(const std::string& key) const {
    auto& manager = AssetBundleManager::Of(world());
    auto& manifest = manager.ABCache.Manifest;
    return manifest && std::ranges::any_of(manifest->bundles, [&](auto& bundle) {
        return bundle.key == key && manager.ABLoader().FindBundle(bundle.Path());
    });
}

void DynamicAssetLoader::LoadContainer(const Entry& entry) {
    auto& manager = AssetBundleManager::Of(world());
    auto container = manager.ResourceLoad<SceneObjectsContainer>(entry.assetPath, entry.assetBundle);
    if (!container)
        return;  // the next bundle that arrives tries again
    for (auto& window : container->sceneObjects)
        if (!assets.emplace(window.id, window.sceneObject).second)
            Log::Error("There are two templates for window {0}; the first one holds", window.id);
    loadedContainers.insert(entry.key);
}

const Engine::Template* DynamicAssetLoader::GetAsset(std::string_view id) {
    auto found = assets.find(id);
    return found == assets.end() ? nullptr : world().scenes.FindTemplate(found->second);
}

std::vector<std::string> DynamicAssetLoader::AssetIds() const {
    std::vector<std::string> ids;
    for (auto& [id, path] : assets)
        ids.push_back(id);
    return ids;
}

}
