#pragma once
#include "engine/base/Reflect.h"
#include <optional>
#include <string>
#include <vector>

namespace Bramblewick::AssetBundles {

// What content there is: the file "manifest.json" of the package, of the cache and of the content server.
class ABManifest {
public:
    struct Bundle {
        std::optional<std::string> key;  // as lookups ask for it; several variants for user groups may share it
        std::vector<std::string> bundleDependencies;
        int sagaLevel = 1;  // the level from which the player needs it
        bool enabled = false;
        bool packedToBuild = false;            // comes with the program
        std::optional<std::string> hashKey;    // SHA-256 of its file; other texts only tell builds apart
        std::optional<std::string> path;       // relative; identifies it
        std::optional<std::string> userGroup;  // null: for every group
        std::int64_t fileSize = -1;            // bytes; -1: not known
        REFLECT(key, bundleDependencies, sagaLevel, enabled, packedToBuild, hashKey, path, userGroup, fileSize)
        const std::string& Path() const { return path ? *path : *key; }
        int FileSizeInMegabytes() const { return int(fileSize / 1048576); }
    };
    std::vector<Bundle> bundles;  // their order is the order of loading
    std::string version = "0.0.0.0";
    REFLECT(bundles, version)

    // Throws JsonError. Bundles whose path would leave the content folder, or hide the manifest, are left out with a
    // warning.
    static ABManifest LoadFromJson(const std::string& text);
    std::string ToJson() const;  // indented
    const Bundle* Find(const std::string& path) const;
    Bundle* Find(const std::string& path);
    void RemoveUnused(const std::vector<std::string>& usedBundles);
    void SetBundleSize(const std::string& path, std::int64_t fileSize);
};

}
