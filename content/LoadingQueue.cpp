#include "content/LoadingQueue.h"
#include <algorithm>
#include <map>

namespace Bramblewick::AssetBundles {

using namespace Engine;

static constexpr float minimumWeight = 0.01f;  // a request's share of the progress

void LoadingQueue::Add(std::unique_ptr<AssetBundleLoaderRequest> request) { requests.push_back(std::move(request)); }

bool LoadingQueue::Has(const std::string& bundlePath) const {
    return std::ranges::any_of(requests, [&](auto& request) { return request->BundlePath == bundlePath; });
}

bool LoadingQueue::InternetNeeded() const {
    return std::ranges::any_of(
        requests, [](auto& request) { return request->InternetNeeded() && request->IsNeeded && !request->CachedCopy; });
}

void LoadingQueue::Interrupt() {
    for (auto& request : requests)
        request->Interrupt();
}

void LoadingQueue::Clear() {
    requests.clear();
    busy = false;
}

bool LoadingQueue::MakeRoom(int freeMegabytes) {
    auto fits = [&] {
        int needed = reserveSpace;
        bool any = false;
        for (auto& request : requests) {
            needed += request->AdditionalSpaceNeeded;
            any |= request->InternetNeeded();
        }
        return !any || needed < freeMegabytes;
    };
    if (fits())
        return true;
    std::erase_if(requests, [](auto& request) { return !request->IsNeeded && !request->CachedCopy; });
    for (auto& request : requests)
        if (request->CachedCopy)
            request = std::move(request->CachedCopy);
    return fits();
}

Routine LoadingQueue::Perform(int freeMegabytes, std::function<void(AssetBundleError)> onComplete) {
    if (!MakeRoom(freeMegabytes)) {
        requests.clear();
        onComplete(AssetBundleError::InsufficientSpace);
        co_return;
    }
    int total = 1;
    for (auto& request : requests)
        total += request->DataSize;
    std::map<std::string, float> weights;
    for (auto& request : requests)
        weights[request->BundlePath] = std::max(minimumWeight, float(request->DataSize) / float(total));
    float finished = 0;
    auto result = AssetBundleError::NoError;
    busy = true;
    while (!requests.empty() && result == AssetBundleError::NoError) {
        auto& request = *requests.front();
        float weight = weights[request.BundlePath];
        request.ProgressChanged.Add(this, [this, &finished, weight](const std::string&, float progress) {
            ProgressChanged(finished + weight * progress);
        });
        co_await request.Perform();
        request.ProgressChanged.Clear();
        if (request.IsSuccessful) {
            finished += weight;
            requests.pop_front();
        } else if (request.CachedCopy) {
            auto copy = std::move(request.CachedCopy);
            requests.front() = std::move(copy);
        } else if (!request.IsNeeded) {
            finished += weight;
            requests.pop_front();
        } else
            result = request.Error;
    }
    Clear();
    onComplete(result);
}

}
