/*
 * Downloads bundles or opens them from disk, then finds single files in them. Both ways run as
 * routines and end in Add, which mounts the bundle for the engine and records it under its name;
 * nothing here closes it again. The lookups by name, path, type or resource path differ only in
 * the test they pass to First. Running downloads are tracked by number, so that an interruption
 * reaches those under way but not later ones.
 */
#include "content/AssetBundleLoader.h"
#include "content/BundleDownload.h"
#include "engine/assets/Assets.h"
#include "framework/core/Check.h"
#include <filesystem>
#include <future>

namespace Lodestar {

using namespace Engine;
using Bramblewick::AssetBundles::BundleDownload;
using Bramblewick::AssetBundles::Sha256;

namespace {
// An open bundle as the engine sees it: what lies below "resources/", and all the rest by its own path.
struct BundleSource : AssetSource {
    std::shared_ptr<AssetBundleLoader::Bundle> bundle;
    explicit BundleSource(std::shared_ptr<AssetBundleLoader::Bundle> b) : bundle(std::move(b)) {}
    static std::string Resource(std::string_view path) { return "resources/" + std::string(path); }
    // "icons/a.png" is tried as "resources/icons/a.png" first, and by its own path only if that
    // gives nothing.
    std::optional<std::string> Read(std::string_view path, std::size_t most) override {
        if (auto file = bundle->Read(Resource(path), most))
            return file;
        return bundle->Read(path, most);
    }
    bool Has(std::string_view path) override { return bundle->Has(Resource(path)) || bundle->Has(path); }
    std::string Describe() const override { return "bundle " + bundle->Name(); }
    bool IsBuiltIn() const override { return false; }
};

// Changes ASCII letters only; other bytes, such as those of UTF-8 letters, stay as they are.
std::string Lower(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z')
            c += 'a' - 'A';
    return lower;
}
// "a/B.json" -> "a/b" and "json"; without a dot any extension will do.
std::pair<std::string, std::string> Split(std::string_view path) {
    auto lower = Lower(path);
    // The search starts at the last slash, so a dot in a folder name doesn't count: "v1.2/icon"
    // has no extension.
    auto dot = lower.find('.', lower.rfind('/') == lower.npos ? 0 : lower.rfind('/'));
    if (dot == lower.npos)
        return {lower, ""};
    auto end = lower.find('.', dot + 1);
    // The extension ends at the next dot: "a/b.tar.gz" gives "a/b" and "tar".
    return {lower.substr(0, dot), lower.substr(dot + 1, end == lower.npos ? end : end - dot - 1)};
}
}

// A configuration that can't be read is logged, and Url keeps the value it had.
void AssetBundleLoader::OnAwake() {
    try {
        Url = world().FindService<Core>()->LoadConfig()->AssetBundleLoader.contentUrl;
    } catch (const std::exception& error) {
        Log::Error(error.what());
    }
}

// ---- downloads ----
void AssetBundleLoader::LoadAssetBundle(
    const std::string& name, Complete onComplete, Progress onProgress, const std::string& savePath, Expected expected) {
    int id = lastLoadingId++;
    // Recorded before the routine starts, so that an interruption can already reach it.
    loadingFromServerIds.insert(id);
    StartRoutine(Download(name, std::move(onComplete), std::move(onProgress), savePath, std::move(expected), id));
}

// The parameters are taken by value because the routine goes on after its caller's arguments are
// gone.
Routine AssetBundleLoader::Download(
    std::string name, Complete onComplete, Progress onProgress, std::string savePath, Expected expected, int id) {
    // The number leaves both sets before the callback runs, so a callback that interrupts loading
    // doesn't mark this finished download again.
    auto end = [&](bool open) {
        loadingFromServerIds.erase(id);
        interruptedIds.erase(id);
        if (onComplete)
            onComplete(open);
    };
    auto url = Url + (Url.ends_with('/') ? "" : "/") + name;
    auto download = std::make_unique<BundleDownload>(url, savePath, expected.size, expected.patience);
    while (!download->Done()) {
        if (interruptedIds.contains(id)) {
            // The download is destroyed before the callback hears of it, so a new one to the same
            // savePath doesn't meet the old one.
            download.reset();
            Log::Warning("Asset bundle loading canceled ({0})!", name);
            end(false);
            co_return;
        }
        co_await RealSeconds{0.1f};
        if (onProgress)
            onProgress(download->Progress());
    }
    diskWasFull = false;
    if (auto bundle = download->Finish(expected.hash)) {
        std::string contents = "Asset bundle loaded:" + name + ".\n--- Contents ---";
        for (auto& file : bundle->Files())
            contents += "\n" + file.path;
        Log::Info(contents);
        // A bundle that is already open stays in use though its new file has arrived, and the
        // caller still gets true. Adding it again would mount a second source beside the first.
        if (!loadedBundles.contains(name))
            Add(name, std::move(bundle));
        end(true);
        co_return;
    }
    diskWasFull = download->DiskWasFull();
    Log::Warning("Error while loading asset bundle {0} by url {1} : {2}", name, url, download->Error());
    end(false);
}

// Copies the numbers running now. A download started afterwards has a new number and isn't
// stopped.
void AssetBundleLoader::InterruptServerLoading() { interruptedIds = loadingFromServerIds; }

// ---- files ----
void AssetBundleLoader::LoadAssetBundleFromFile(const std::string& name, const std::string& path, Complete onComplete,
    Progress onProgress, const std::string& expectedHash) {
    StartRoutine(Open(name, path, std::move(onComplete), std::move(onProgress), expectedHash));
}

// Opens a file without holding up the frame when it is large. Unlike in Download, onComplete is
// called unchecked and must not be empty.
Routine AssetBundleLoader::Open(
    std::string name, std::string path, Complete onComplete, Progress onProgress, std::string expectedHash) {
    if (loadedBundles.contains(name)) {
        onComplete(true);
        co_return;
    }
    struct Opened {
        std::shared_ptr<Bundle> bundle;
        std::string error;
    };
    std::error_code none;
    // The limit is 4 MiB, 4194304 bytes. When the size can't be read, file_size returns the
    // largest number, so the file counts as large and the attempt to open it reports the trouble.
    bool large = std::filesystem::file_size(path, none) > 4u << 20;  // others take less than a frame
    // May run on another thread, so it works on copies of the path and hash and touches nothing of
    // the loader. The hash is compared only if it has the form of a SHA-256.
    auto opening = std::async(large ? std::launch::async : std::launch::deferred, [path, expectedHash] {
        Opened opened;
        if (Sha256::IsOne(expectedHash) && Sha256::OfFile(path) != expectedHash)
            opened.error = path + ": is not what the manifest says";
        else
            opened.bundle = Bundle::Open(path, &opened.error);
        return opened;
    });
    double nextReport = world().scheduler.RealNow() + 0.1;
    // A deferred task reports "deferred", not "timeout", so small files skip the loop and are
    // opened inside get() below.
    while (opening.wait_for(std::chrono::seconds(0)) == std::future_status::timeout) {
        co_await NextFrame{};
        if (world().scheduler.RealNow() < nextReport)
            continue;
        nextReport += 0.1;
        // Comes at most once per frame and about ten times a second. The share stays 0: it tells
        // that work goes on, not how far it is.
        if (onProgress)
            onProgress(0);
    }
    auto opened = opening.get();
    if (opened.bundle)
        Add(name, std::move(opened.bundle));
    else
        Log::Warning(opened.error);
    // Asks the map rather than the result, so a bundle added under this name in the meantime
    // counts too.
    onComplete(loadedBundles.contains(name));
}

// The mounted source and the map share ownership, so the source gets its copy before the pointer
// is moved. Without an Assets service the bundle can be found only by name here.
void AssetBundleLoader::Add(const std::string& name, std::shared_ptr<Bundle> bundle) {
    if (auto* assets = world().FindService<Assets>())
        assets->Mount(std::make_unique<BundleSource>(bundle));
    loadedBundles[name] = std::move(bundle);
}

std::vector<std::string> AssetBundleLoader::LoadedBundlesKeys() const {
    std::vector<std::string> keys;
    for (auto& [name, bundle] : loadedBundles)
        keys.push_back(name);
    return keys;
}

// Null when no such bundle is open. The pointer doesn't own the bundle.
const AssetBundleLoader::Bundle* AssetBundleLoader::FindBundle(const std::string& name) const {
    auto found = loadedBundles.find(name);
    return found == loadedBundles.end() ? nullptr : found->second.get();
}

// ---- what is in them ----
AssetBundleLoader::Bundle& AssetBundleLoader::Opened(const std::string& name) {
    auto found = loadedBundles.find(name);
    Check::True<InvalidOperationException>(
        found != loadedBundles.end(), "Asset bundle {0} was not loaded not found.", name);
    return *found->second;
}

// Goes through the files in the bundle's order and returns the first that fits and can be read; a
// fitting file that can't be read is passed over. A null message makes a miss silent, but a bundle
// that isn't open throws in Opened.
std::optional<std::string> AssetBundleLoader::First(const std::string& name, std::string_view asked,
    const char* missing, const std::function<bool(const std::string&)>& fits) {
    auto& bundle = Opened(name);
    for (auto& file : bundle.Files())
        if (fits(file.path))
            if (auto content = bundle.Read(file.path))
                return content;
    if (missing)
        Log::Error(missing, asked, name);
    return {};
}

std::optional<std::string> AssetBundleLoader::LoadByName(const std::string& name, std::string_view asset) {
    auto [base, extension] = Split(asset);
    return First(name, asset, "Asset with name {0} was not found in {1} bundle.", [&](const std::string& path) {
        // Cuts off the folder; without a slash rfind gives npos, and npos + 1 is 0, the whole
        // path. "Icon" thus finds "ui/icon.png", while an asked name that contains a folder fits
        // nothing.
        auto file = Split(std::string_view(path).substr(path.rfind('/') + 1));
        return file.first == base && (extension.empty() || file.second == extension);
    });
}

// Unlike the other lookups, this one compares the path exactly, with upper and lower case.
std::optional<std::string> AssetBundleLoader::LoadByPath(const std::string& name, std::string_view path) {
    return First(name, path, "Asset with name {0} was not found in {1} bundle.",
        [&](const std::string& file) { return file == path; });
}

// The asked extension must be lower case and without its dot, since Split returns it that way.
std::optional<std::string> AssetBundleLoader::LoadByType(const std::string& name, std::string_view extension) {
    return First(name, extension, nullptr, [&](const std::string& path) { return Split(path).second == extension; });
}

static bool IsResource(const std::string& path, std::string_view asked) {
    static constexpr std::string_view folder = "resources/";
    auto lower = Lower(path);
    // The folder may lie anywhere in the path: "ui/Resources/Icons/A.png" is compared as "icons/a"
    // with extension "png", so asking for "Icons/A" fits.
    auto at = lower.find(folder);
    if (at == lower.npos)
        return false;
    auto [base, extension] = Split(asked);
    auto file = Split(std::string_view(lower).substr(at + folder.size()));
    return file.first == base && (extension.empty() || file.second == extension);
}

std::optional<std::string> AssetBundleLoader::LoadFromResources(const std::string& name, std::string_view path) {
    return First(name, path, "Asset on resourcePath {0} was not found in {1} bundle.",
        [&](const std::string& file) { return IsResource(file, path); });
}

std::optional<std::string> AssetBundleLoader::ReadAsset(std::string_view bundle, std::string_view path) {
    std::string name(bundle), file = std::string(path) + ".json";
    // Checked here because First would throw for a bundle that isn't open, and this lookup answers
    // with nothing instead.
    if (!loadedBundles.contains(name))
        return {};
    return First(name, file, nullptr, [&](const std::string& candidate) { return IsResource(candidate, file); });
}

}
