#pragma once
#include "content/LoadRequests.h"
#include <deque>

namespace Bramblewick::AssetBundles {

// What the player waits for: load requests, one after the other, with one progress for all of them.
class LoadingQueue : public Engine::Object {
public:
    static constexpr int reserveSpace = 30;  // megabytes that stay free
    void Add(std::unique_ptr<AssetBundleLoaderRequest> request);
    bool Has(const std::string& bundlePath) const;
    // What fails, or has no room, gives way to the copy that is here, or is left out when nobody needs it now.
    Engine::Routine Perform(int freeMegabytes, std::function<void(AssetBundleError)> onComplete);
    void Interrupt();  // what is on its way ends as failed
    void Clear();      // once nobody performs it any more

    bool Busy() const { return busy; }
    bool InternetNeeded() const;  // for something that isn't here at all
    Engine::Event<float> ProgressChanged;

private:
    bool MakeRoom(int freeMegabytes);
    std::deque<std::unique_ptr<AssetBundleLoaderRequest>> requests;
    bool busy = false;
};

}
