/*
 * Performs the content requests as coroutines: fetching the manifest, opening a bundle from disk
 * and downloading one. The bundle requests hand the loader a callback and wait until it has put
 * its answer into a shared optional; the manifest request polls its transfer itself. Results stay
 * in the request's fields, chiefly IsSuccessful and Error. The two that use the network check for
 * an interruption before each attempt, not during one.
 */
#include "content/LoadRequests.h"
#include "content/AssetBundlesCache.h"
#include "framework/core/Check.h"
#include <filesystem>

namespace Bramblewick::AssetBundles {

using namespace Engine;

// ---- the manifest ----
Routine LoadManifestRequest::Perform() {
    if (abLoader.Url.empty()) {
        Error = AssetBundleError::NoInternet;
        co_return;
    }
    auto url = abLoader.Url + "/manifest.json";
    for (int attempt = 1; attempt <= attemptsMax && !IsSuccessful; ++attempt) {
        if (isInterrupting) {
            Error = AssetBundleError::Interrupted;
            co_return;
        }
        Log::Info("Trying to load manifest from {0}. Attempt #{1}", url, attempt);
        HttpRequest request;
        request.url = url;
        request.maxBody = 8u << 20;
        request.timeout = timeOut;
        HttpTransfer transfer(std::move(request));
        // Looks ten times a second and gives control back in between.
        while (!transfer.Done())
            co_await RealSeconds{0.1f};
        auto& response = transfer.Response();
        if (response.status == 200 && !response.body.empty()) {
            try {
                Manifest = ABManifest::LoadFromJson(response.body);
                IsSuccessful = true;
                // Goes to the loop's condition, which now ends it, and so skips the error below. A
                // body that can't be parsed falls through instead and costs an attempt like a
                // failed transfer.
                continue;
            } catch (const std::exception& error) {
                Log::Warning(error.what());
            }
        }
        Error = AssetBundleError::NoInternet;
        Log::Warning("Manifest loading failed, response code:{0}", response.status);
    }
}

// ---- from the disk ----
Routine LoadFromCacheRequest::Perform() {
    Log::Info("Trying to load asset bundle {0} from cache...", BundlePath);
    // Shared with the callback, which holds its own reference and can therefore still write safely
    // if this routine is gone by then.
    auto open = std::make_shared<std::optional<bool>>();
    abLoader.LoadAssetBundleFromFile(
        BundlePath, file, [open](bool success) { *open = success; }, OnLoadProgress(), hash);
    co_await Until{[open] { return open->has_value(); }};
    // The first star reaches the optional, the second its answer. Since IsSuccessful is set either
    // way, onDamaged is how the owner learns of a bad file.
    if (**open)
        Log::Info("Asset bundle {0} loading successful.", BundlePath);
    else if (onDamaged)
        onDamaged();
    IsSuccessful = true;
}

// ---- from the server ----
LoadFromServerRequest::LoadFromServerRequest(const ABManifest::Bundle& bundle, AssetBundleLoadingCallback& callback,
    std::string bundleSavePath, Lodestar::AssetBundleLoader& loader,
    std::function<void(AssetBundleError)> onBundleLoaded)
    : AssetBundleLoaderRequest(bundle.Path(), loader), savePath(std::move(bundleSavePath)),
      expected{bundle.fileSize, bundle.hashKey.value_or("")}, loadingCallback(callback),
      onComplete(std::move(onBundleLoaded)) {
    DataSize = bundle.FileSizeInMegabytes();
    std::error_code none;
    auto there = std::filesystem::file_size(savePath, none);
    // What is on the disk under this path counts as space already taken. A 50 MB bundle over a
    // file of 20971520 bytes needs 50 - 20 = 30; without a readable size there, all 50. A smaller
    // new version needs 0, not less.
    AdditionalSpaceNeeded = std::max(0, DataSize - (none ? 0 : int(there / 1048576)));
}

Routine LoadFromServerRequest::Perform() {
    IsSuccessful = false;  // a background download may be performed again
    loadingCallback.OnLoadingStarted(BundlePath);
    double start = world().scheduler.RealNow();
    // IsNeeded and CachedCopy must be set before Perform, as they are read just here. A needed
    // bundle that has a cached copy gets one attempt, not three.
    bool isPatient = IsNeeded && !CachedCopy;
    int attemptsMax = isPatient ? 3 : 1;
    if (!isPatient)
        expected.patience = 3000;
    AssetBundlesCache::CreateFolderIfNotExist(savePath);
    for (int attempt = 1; attempt <= attemptsMax && !IsSuccessful; ++attempt) {
        // An interruption is told to onComplete alone; loadingCallback hears neither success nor
        // failure.
        if (isInterrupting) {
            Error = AssetBundleError::Interrupted;
            if (onComplete)
                onComplete(Error);
            co_return;
        }
        Log::Info("Trying to load asset bundle {0} from {1}. Attempt #{2}", BundlePath, abLoader.Url, attempt);
        auto loaded = std::make_shared<std::optional<bool>>();
        abLoader.LoadAssetBundle(
            BundlePath, [loaded](bool success) { *loaded = success; }, OnLoadProgress(), savePath, expected);
        co_await Until{[loaded] { return loaded->has_value(); }};
        IsSuccessful = **loaded;
        if (IsSuccessful)
            break;
        Error = abLoader.DiskWasFull() ? AssetBundleError::InsufficientSpace : AssetBundleError::NoInternet;
        // A full disk ends the attempts early, even for a patient request.
        if (Error == AssetBundleError::InsufficientSpace)
            break;
    }
    if (IsSuccessful) {
        // Passes NoError outright because Error may still hold the failure of an earlier attempt.
        if (onComplete)
            onComplete(AssetBundleError::NoError);
        // The seconds count from before the first attempt, failed ones included.
        loadingCallback.OnLoadingSuccessful(BundlePath, float(world().scheduler.RealNow() - start));
        Log::Info("Asset bundle {0} loading successful.", BundlePath);
    } else {
        if (onComplete)
            onComplete(Error);
        loadingCallback.OnLoadingFailed(BundlePath);
        Log::Warning("Asset bundle {0} loading failed.", BundlePath);
    }
}

}
