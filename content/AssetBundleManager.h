#pragma once
#include "content/UserGroup.h"
#include "engine/base/Json.h"
#include "engine/scene/World.h"

namespace Engine { class Template; }

namespace Bramblewick::AssetBundles {

// Loads what is named by a path: from the built-in resources, else from the content bundle of that key. Both may hold a
// variant for the player's group, below "group_NAME/". It is there before the core, and outlives it.
class AssetBundleManager : public Engine::Service {
public:
    static AssetBundleManager& Of(Engine::World& world);        // made when first asked for
    void Start();                               // by Of

    // ---- assets; null with nothing said when there is none and no bundle was named ----
    // A record with REFLECT from PATH.json. One that can't be read is null, too, with a line that says why.
    template<class T> std::unique_ptr<T> ResourceLoad(std::string_view path, std::string_view bundle = {}, bool* loadFromBundle = nullptr) {
        auto asset = std::make_unique<T>();
        if constexpr (std::is_base_of_v<Engine::Object, T>) asset->SetWorld(world());
        if (!LoadRecord(Engine::TypeOf<T>(), asset.get(), path, bundle, loadFromBundle)) asset.reset();
        return asset;
    }
    // A file as it is: "strings.tsv".
    std::optional<std::string> ResourceText(std::string_view file, std::string_view bundle = {}, bool* loadFromBundle = nullptr);
    // templates/PATH.json
    const Engine::Template* ResourceTemplate(std::string_view path, std::string_view bundle = {});
    std::string GetGroupedResourcePath(std::string_view path) { return "group_" + userGroup.Value() + "/" + std::string(path); }

    UserGroup userGroup;

private:
    bool LoadRecord(const Engine::Type& type, void* asset, std::string_view path, std::string_view bundle, bool* loadFromBundle);
};

}

namespace Bramblewick { using AssetBundles::AssetBundleManager; }
