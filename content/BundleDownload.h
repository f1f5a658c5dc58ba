#pragma once
#include "content/ContentBundle.h"
#include "engine/net/Http.h"
#include <atomic>

namespace Bramblewick::AssetBundles {

// One file on its way from the server to the disk: written beside its place while it comes, by the worker's thread, and
// moved there once it is whole.
class BundleDownload {
public:
    BundleDownload(const std::string& url, std::string savePath, std::int64_t expectedSize, int patience);
    ~BundleDownload();  // what isn't finished is removed
    bool Done() const { return transfer->Done(); }
    float Progress() const;  // 0..1 of the announced length

    // Once done. The bundle, when it arrived as announced, with the hash (empty: any): it is in its place then.
    std::shared_ptr<ContentBundle> Finish(const std::string& expectedHash);
    const std::string& Error() const { return error; }
    bool DiskWasFull() const { return sink->full; }

private:
    struct Sink {
        std::string part;
        int file = -1;
        std::atomic<long long> contentLength = -1, contentLoaded = 0;
        std::atomic<bool> full = false;
        Sha256 sum;
        bool Receive(std::string_view piece);
        ~Sink();
    };
    std::shared_ptr<Sink> sink;  // shared with the worker, which may outlive this for a moment
    std::unique_ptr<Engine::HttpTransfer> transfer;
    std::string savePath, error;
};

}
