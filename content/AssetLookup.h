#pragma once
#include "engine/base/Json.h"
#include "engine/scene/World.h"

namespace Engine {
class Template;
}

namespace Bramblewick {

// Finds authored data by path, first among the built-in resources, then in the content bundle of a key. Both may hold a
// variant for the player's test group, below "group_NAME/".
//     auto icons = AssetLookup::Of(world()).ResourceLoad<AccessoryIcons>("Graphics/AccessoryIcons");
// Null, with nothing said, when there is none and no bundle was named.
class AssetLookup {
public:
    static AssetLookup& Of(Engine::World& world);

    // A record with REFLECT from PATH.json. One that can't be read is null, too, with a line that says why.
    template <class T> std::unique_ptr<T> ResourceLoad(
        std::string_view path, std::string_view bundle = {}, bool* loadFromBundle = nullptr) {
        auto asset = std::make_unique<T>();
        if constexpr (std::is_base_of_v<Engine::Object, T>)
            asset->SetWorld(Home());
        if (!LoadRecord(Engine::TypeOf<T>(), asset.get(), path, bundle, loadFromBundle))
            asset.reset();
        return asset;
    }
    // A file as it is: "strings.tsv".
    virtual std::optional<std::string> ResourceText(
        std::string_view file, std::string_view bundle = {}, bool* loadFromBundle = nullptr) = 0;
    virtual std::optional<std::string> BundleResourceText(std::string_view file, std::string_view bundle) = 0;
    // templates/PATH.json, built in or of any open bundle
    virtual const Engine::Template* ResourceTemplate(std::string_view path) = 0;

    // Once the bundle of this path is open, however long that takes; asked every so many seconds.
    virtual void WaitForBundle(const std::string& bundlePath, float updateDelay, std::function<void()> onOpen) = 0;
    virtual void LoadAssetAsync(const std::string& assetPath, const std::string& bundlePath, float updateDelay,
        std::function<void(std::optional<std::string>)> onLoaded) = 0;

protected:
    ~AssetLookup() = default;

private:
    virtual Engine::World& Home() = 0;
    virtual bool LoadRecord(const Engine::Type& type, void* asset, std::string_view path, std::string_view bundle,
        bool* loadFromBundle) = 0;
};

}
