/*
 * Keeps the bundle files on the disk and the manifest that describes them in step. Init comes
 * first: it reads both manifests, deletes files that don't fit, then copies the missing or
 * outdated bundles of the package one at a time. Afterwards the other methods answer from Manifest
 * together with the file lengths, and record downloads or losses in it. Changes go to Manifest in
 * memory first and reach the disk through SaveManifest.
 */
#include "content/AssetBundlesCache.h"
#include "content/ContentBundle.h"
#include "engine/base/Files.h"
#include "framework/core/Check.h"
#include "framework/core/Tools.h"
#include <filesystem>
#include <future>

namespace Bramblewick::AssetBundles {

using namespace Engine;
namespace fs = std::filesystem;

// A size that can't be read gives -1 as well, while an empty file gives 0 and so counts as
// present.
static std::int64_t FileLength(const std::string& path) {  // -1: there is none
    std::error_code none;
    if (!fs::is_regular_file(path, none))
        return -1;
    auto size = fs::file_size(path, none);
    return none ? -1 : std::int64_t(size);
}
static void Remove(const std::string& path) {
    std::error_code none;
    fs::remove(path, none);
}

// Takes the path of a file, not of a folder: "a/b/c.json" makes "a/b". The path needs a slash, or
// the whole name would be taken for the folder.
void AssetBundlesCache::CreateFolderIfNotExist(const std::string& filePath) {
    MakeFolder(filePath.substr(0, filePath.rfind('/')));
}

// Each way out calls onComplete once.
Routine AssetBundlesCache::Init(
    std::function<void(AssetBundleError)> onComplete, Test isBundleForMyGroup, Test isBundleSmall) {
    if (auto error = ReadManifests(); error != AssetBundleError::NoError) {
        onComplete(error);
        co_return;
    }
    // Has to run before the choice below: a file of the wrong length is gone by then, counts as
    // missing and is copied again.
    RemoveWrongFiles(isBundleForMyGroup, isBundleSmall);
    auto result = AssetBundleError::NoError;
    auto packed = StreamingManifest->bundles;
    std::erase_if(packed, [&](const ABManifest::Bundle& bundle) {
        auto* cached = Manifest->Find(bundle.Path());
        // An entry with packedToBuild came from a package, so another hash means that the package
        // has changed since. Downloads have the flag cleared and are kept: with "a" in the cache
        // and "b" in the package, only a packed "a" is replaced.
        bool isOlderPrograms = cached && cached->packedToBuild && cached->hashKey != bundle.hashKey;
        return !bundle.packedToBuild || !isBundleForMyGroup(bundle) ||
            (FileLength(GetCachedAssetsPath(bundle.Path())) >= 0 && !isOlderPrograms);
    });
    int needed = 0;  // downloads look for their room themselves
    for (auto& bundle : packed)
        needed += bundle.FileSizeInMegabytes();
    // Equal counts as too little: 40 needed with 40 free stops here. With nothing to copy the
    // check is skipped, so a full disk alone doesn't fail the start.
    if (!packed.empty() && needed >= freeDiskSpace()) {
        onComplete(AssetBundleError::InsufficientSpace);
        co_return;
    }
    for (auto& bundle : packed) {
        co_await CopyPackedBundle(bundle, result);
        // A broken bundle doesn't end the loop. The others are still copied, and since a success
        // leaves result alone, the error is still reported at the end.
        if (result == AssetBundleError::InsufficientSpace)
            break;
    }
    onComplete(result);
}

AssetBundleError AssetBundlesCache::ReadManifests() {
    MakeFolder(FullAssetBundlesPath());
    auto text = ReadFile(GetStreamingAssetsPath(ManifestFile));
    if (!text) {
        world().journal.Write(Severity::Error, "Cannot load local manifest from assets file not exist!");
        return AssetBundleError::PackedAssetsBroken;
    }
    try {
        StreamingManifest = ABManifest::LoadFromJson(*text);
    } catch (const std::exception& error) {
        Log::Error(error.what());
        return AssetBundleError::PackedAssetsBroken;
    }

    auto path = GetCachedAssetsPath(ManifestFile);
    // Cleared first, so that a repeated Init can't go on with the manifest of the previous one.
    Manifest.reset();
    if (auto cached = ReadFile(path)) {
        try {
            Manifest = ABManifest::LoadFromJson(*cached);
        } catch (const std::exception&) {
            Log::Warning("The manifest of the content cache was damaged. It is kept as {0}.", SetAside(path));
        }
        // A cached manifest that compares lower than the package's is dropped, and with it what it
        // said about the files. An equal or higher one stays in use.
        if (Manifest && Tools::CompareVersions(Manifest->version, StreamingManifest->version, 3) < 0)
            Manifest.reset();
    }
    if (Manifest)
        return AssetBundleError::NoError;
    // The package's own, and of the files only what it describes.
    Manifest = StreamingManifest;
    // Files may remain from the dropped manifest. One whose content doesn't match the package's
    // hash is removed here, even if its length happens to fit; where there is no usable hash, only
    // the length check in RemoveWrongFiles is left.
    for (auto& bundle : Manifest->bundles) {
        auto file = GetCachedAssetsPath(bundle.Path());
        if (bundle.hashKey && Sha256::IsOne(*bundle.hashKey) && FileLength(file) >= 0 &&
            Sha256::OfFile(file) != *bundle.hashKey)
            Remove(file);
    }
    std::string problem;
    if (WriteFile(path, *text, &problem))
        return AssetBundleError::NoError;
    Log::Error(problem);
    return AssetBundleError::InsufficientSpace;
}

// Needs Manifest, so it runs only after ReadManifests has succeeded. Files are deleted but their
// entries stay, which is why an entry alone never proves that a bundle is there.
void AssetBundlesCache::RemoveWrongFiles(const Test& isBundleForMyGroup, const Test& isBundleSmall) {
    std::error_code none;
    for (auto& entry :
        fs::recursive_directory_iterator(FullAssetBundlesPath(), none))  // of downloads that were cut off
        if (auto name = entry.path().filename().string(); name.find(".part") != name.npos)
            Remove(entry.path().string());
    for (auto& bundle : Manifest->bundles) {
        auto file = GetCachedAssetsPath(bundle.Path());
        bool wanted = isBundleForMyGroup(bundle) || isBundleSmall(bundle);
        if (auto length = FileLength(file); length >= 0 && !(wanted && length == bundle.fileSize))
            Remove(file);
    }
}

// Files of megabytes: the picture goes on moving meanwhile.
Routine AssetBundlesCache::CopyPackedBundle(const ABManifest::Bundle& bundle, AssetBundleError& result) {
    const auto file = GetCachedAssetsPath(bundle.Path());
    CreateFolderIfNotExist(file);
    bool isWhole = false;
    std::string problem;
    // The worker writes isWhole and problem by reference, so they may be read only after get().
    // The future is declared after them: should the routine be dropped midway, its destructor
    // waits for the worker before they go.
    auto copying = std::async(std::launch::async, [&, from = GetStreamingAssetsPath(bundle.Path()), step = onFileStep] {
        onFileStep = step;  // a test's fault holds here, too
        auto content = ReadFile(from);
        // A negative fileSize means that the length isn't known and any content passes. isWhole
        // later tells a bad source from a failed write.
        isWhole = content && (bundle.fileSize < 0 || std::int64_t(content->size()) == bundle.fileSize);
        return isWhole && WriteFile(file, *content, &problem);
    });
    while (copying.wait_for(std::chrono::seconds(0)) == std::future_status::timeout)
        co_await NextFrame{};
    if (copying.get()) {
        // Replaces the old entry, so that the path is listed once. Saving after each bundle keeps
        // the finished ones if the start is interrupted.
        std::erase_if(Manifest->bundles, [&](const ABManifest::Bundle& old) { return old.Path() == bundle.Path(); });
        Manifest->bundles.push_back(bundle);
        SaveManifest();
    } else if (isWhole) {
        Log::Error(problem);
        result = AssetBundleError::InsufficientSpace;
    } else {
        Log::Warning("Packed bundle not found: {0}", bundle.Path());
        result = AssetBundleError::PackedAssetsBroken;
    }
}

// Compares the recorded hash and length and doesn't read the file's content. Without a hash, an
// entry and an existing file are enough.
bool AssetBundlesCache::HasBundleInCache(const std::string& path, const std::string& hash) const {
    auto* bundle = Manifest ? Manifest->Find(path) : nullptr;
    if (!bundle)
        return false;
    auto length = FileLength(GetCachedAssetsPath(path));
    if (length < 0 || hash.empty())
        return length >= 0;
    return (bundle->fileSize == -1 || bundle->fileSize == length) && bundle->hashKey == hash;
}

// The file must be in place already, since its length is taken from the disk.
void AssetBundlesCache::SaveAssetBundleToCache(
    const std::string& path, const std::string& key, const std::string& hashKey) {
    auto length = FileLength(GetCachedAssetsPath(path));
    if (length < 0)
        return Log::Warning("Trying to save broken asset bundle {0} to cache!", path);
    if (!Manifest)
        Manifest.emplace();
    auto* bundle = Manifest->Find(path);
    if (!bundle) {
        bundle = &Manifest->bundles.emplace_back();
        bundle->key = key;
        bundle->path = path;
    }
    bundle->hashKey = hashKey;
    bundle->fileSize = length;
    bundle->packedToBuild = false;  // a newer program's own doesn't replace it
    SaveManifest();
}

void AssetBundlesCache::ForgetBundle(const std::string& path) {
    Remove(GetCachedAssetsPath(path));
    auto* bundle = Manifest ? Manifest->Find(path) : nullptr;
    if (!bundle)
        return;
    // The entry stays, but without a hash no requested hash can match it.
    bundle->hashKey.reset();
    SaveManifest();
}

// ReadManifests compares this version with the package's at the next start.
void AssetBundlesCache::SetManifestVersion(const std::string& version) {
    if (!Manifest)
        return;
    Manifest->version = version;
    SaveManifest();
}

// A failed write is only logged; Manifest in memory then stays ahead of the file.
void AssetBundlesCache::SaveManifest() {
    std::string problem;
    if (Manifest && !WriteFile(GetCachedAssetsPath(ManifestFile), Manifest->ToJson(), &problem))
        Log::Error(problem);
}

}
