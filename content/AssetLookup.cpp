#include "content/AssetBundleManager.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/Check.h"

namespace Bramblewick::AssetBundles {

using namespace Engine;

AssetBundleManager& AssetBundleManager::Of(World& world) {
    if (auto* there = world.FindService<AssetBundleManager>()) return *there;
    auto& made = world.AddService(std::make_unique<AssetBundleManager>());
    made.Start();
    return made;
}

void AssetBundleManager::Start() { userGroup.SetWorld(world()); }

std::optional<std::string> AssetBundleManager::ResourceText(std::string_view file, std::string_view, bool* loadFromBundle) {
    if (loadFromBundle) *loadFromBundle = false;
    auto* assets = world().FindService<Assets>();
    if (!assets) return {};
    if (auto text = assets->ReadText(GetGroupedResourcePath(file))) return text;
    return assets->ReadText(file);
}

bool AssetBundleManager::LoadRecord(const Type& type, void* asset, std::string_view path, std::string_view bundle, bool* loadFromBundle) {
    auto file = std::string(path) + ".json";
    auto text = ResourceText(file, bundle, loadFromBundle);
    if (!text) return false;
    try {
        ReadJson(type, asset, *text, {&world().records, true, file});
        return true;
    } catch (const std::exception& error) {
        world().journal.Write(Severity::Error, error.what());
        return false;
    }
}

const Template* AssetBundleManager::ResourceTemplate(std::string_view path, std::string_view) {
    auto* assets = world().FindService<Assets>();
    auto grouped = GetGroupedResourcePath(path);
    if (assets && assets->Has("templates/" + grouped + ".json")) return world().scenes.FindTemplate(grouped);
    return assets && assets->Has("templates/" + std::string(path) + ".json") ? world().scenes.FindTemplate(path) : nullptr;
}

}
