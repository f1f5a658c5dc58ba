/*
 * Finds texts, records and templates for the player's group. A record's text comes through
 * ResourceText, which tries the built-in resources and then hands over to BundleResourceText; that
 * picks a bundle from the cache's manifest and reads it through the loader, where it must be open
 * already. Callers that can't be sure of this wait with WaitForBundle or LoadAssetAsync.
 */
#include "content/AssetBundleManager.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/Check.h"

namespace Bramblewick {

AssetLookup& AssetLookup::Of(World& world) { return AssetBundles::AssetBundleManager::Of(world); }

}

// How the manager finds assets.
namespace Bramblewick::AssetBundles {

using namespace Engine;

std::optional<std::string> AssetBundleManager::ResourceText(
    std::string_view file, std::string_view bundle, bool* loadFromBundle) {
    if (loadFromBundle)
        *loadFromBundle = false;
    if (auto* assets = world().FindService<Assets>()) {
        // The group's variant wins: for group "b", "group_b/strings.tsv" is tried before
        // "strings.tsv".
        if (auto text = assets->ReadBuiltIn(GetGroupedResourcePath(file)))
            return text;
        if (auto text = assets->ReadBuiltIn(file))
            return text;
    }
    if (bundle.empty())
        return {};
    // Says that the search went on to the bundle, not that anything was found there.
    if (loadFromBundle)
        *loadFromBundle = true;
    return BundleResourceText(file, bundle);
}

std::optional<std::string> AssetBundleManager::BundleResourceText(std::string_view file, std::string_view bundle) {
    // The first entry of the player's group wins over the one for everybody, whatever their order
    // in the manifest. Entries of other groups are passed over.
    const ABManifest::Bundle *own = nullptr, *everybodys = nullptr;
    if (ABCache.Manifest)
        for (auto& entry : ABCache.Manifest->bundles) {
            if (entry.key != bundle)
                continue;
            if (!own && entry.userGroup == userGroup.Value())
                own = &entry;
            if (!everybodys && !entry.userGroup)
                everybodys = &entry;
        }
    auto* entry = own ? own : everybodys;
    if (!entry)
        return Log::Error("Bundle with key '{0}' not found for user group '{1}'", bundle, userGroup.Value()),
               std::nullopt;
    if (!ABLoader().FindBundle(entry->Path()))
        return Log::Warning("{0} is looked for in the bundle {1}, which isn't open yet", file, entry->Path()),
               std::nullopt;
    // In a group's own bundle the file is looked for only below the group's folder, with no second
    // try under the plain name.
    return ABLoader().LoadFromResources(entry->Path(), own ? GetGroupedResourcePath(file) : std::string(file));
}

bool AssetBundleManager::LoadRecord(
    const Type& type, void* asset, std::string_view path, std::string_view bundle, bool* loadFromBundle) {
    auto file = std::string(path) + ".json";
    auto text = ResourceText(file, bundle, loadFromBundle);
    if (!text)
        return false;
    try {
        ReadJson(type, asset, *text, {&world().records, true, file});
        return true;
    } catch (const std::exception& error) {
        world().journal.Write(Severity::Error, error.what());
        return false;
    }
}

const Template* AssetBundleManager::ResourceTemplate(std::string_view path) {
    auto* assets = world().FindService<Assets>();
    if (!assets)
        return nullptr;
    // Has is asked first, so that FindTemplate is called only for a name that exists.
    for (auto& name : {GetGroupedResourcePath(path), std::string(path)})
        if (assets->Has("templates/" + name + ".json"))
            return world().scenes.FindTemplate(name);
    return nullptr;
}

// Takes its arguments by value, because the routine outlives the call that started it. There is no
// time limit. With a delay of 0.5, a bundle that opens after 1.2 seconds is noticed at about 1.5.
Routine AssetBundleManager::WaitFor(std::string bundlePath, float updateDelay, std::function<void()> onOpen) {
    while (!ABLoader().FindBundle(bundlePath) || !ABCache.HasBundleInCache(bundlePath))
        co_await RealSeconds{updateDelay};
    onOpen();
}

void AssetBundleManager::WaitForBundle(const std::string& bundlePath, float updateDelay, std::function<void()> onOpen) {
    StartRoutine(WaitFor(bundlePath, updateDelay, std::move(onOpen)));
}

void AssetBundleManager::LoadAssetAsync(const std::string& assetPath, const std::string& bundlePath, float updateDelay,
    std::function<void(std::optional<std::string>)> onLoaded) {
    WaitForBundle(bundlePath, updateDelay, [this, assetPath, bundlePath, onLoaded = std::move(onLoaded)] {
        // FindBundle needs no null check, as WaitFor calls this right after finding the bundle
        // open. The path is read as given, without the group's variant.
        onLoaded(ABLoader().FindBundle(bundlePath)->Read(assetPath));
    });
}

}
