/*
 * Reads, writes and edits the list of content bundles. Loading drops entries with unusable paths,
 * so later code can call Path() on what remains; the other methods identify a bundle by that same
 * Path(), which is the key where no path is given.
 */
#include "content/ABManifest.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "framework/core/Log.h"
#include <algorithm>

namespace Bramblewick::AssetBundles {

using Lodestar::Log;

// The test for path or key has to come first, since Path() dereferences the key when there is no
// path. A size of -1 means unknown and passes; -2 doesn't.
static bool IsSafe(const ABManifest::Bundle& bundle) {
    return (bundle.path || bundle.key) && Engine::IsSafeRelativePath(bundle.Path()) &&
        bundle.Path() != "manifest.json" && bundle.fileSize >= -1;
}

ABManifest ABManifest::LoadFromJson(const std::string& text) {
    auto manifest = Engine::FromJson<ABManifest>(text, {.source = "manifest.json"});
    std::erase_if(manifest.bundles, [](const Bundle& bundle) {
        if (IsSafe(bundle))
            return false;
        Log::Warning("Asset bundle {0} has no usable path and is ignored.", bundle.path);
        return true;
    });
    return manifest;
}

std::string ABManifest::ToJson() const { return Engine::Json::Of(*this).Print(true); }

// With duplicate paths the first entry wins. The pointer leads into the vector, so RemoveUnused or
// any other change of its length can invalidate it.
const ABManifest::Bundle* ABManifest::Find(const std::string& path) const {
    for (auto& bundle : bundles)
        if (bundle.Path() == path)
            return &bundle;
    return nullptr;
}
ABManifest::Bundle* ABManifest::Find(const std::string& path) {
    return const_cast<Bundle*>(std::as_const(*this).Find(path));
}

// The list must hold what Path() returns: a bundle that has only a key is kept by that key. An
// empty list removes everything.
void ABManifest::RemoveUnused(const std::vector<std::string>& usedBundles) {
    std::erase_if(bundles,
        [&](const Bundle& bundle) { return std::ranges::find(usedBundles, bundle.Path()) == usedBundles.end(); });
}

void ABManifest::SetBundleSize(const std::string& path, std::int64_t fileSize) {
    if (auto* bundle = Find(path))
        bundle->fileSize = fileSize;
    else
        Log::Error("Cannot set file size for asset bundle {0}, because it's nonexistent.", path);
}

}
