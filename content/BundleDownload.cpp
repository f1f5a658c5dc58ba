#include "content/BundleDownload.h"
#include "engine/base/Files.h"
#include "framework/core/Log.h"
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <unistd.h>

namespace Bramblewick::AssetBundles {

BundleDownload::Sink::~Sink() {
    if (file >= 0)
        ::close(file);
    if (!part.empty())
        ::unlink(part.c_str());
}

bool BundleDownload::Sink::Receive(std::string_view piece) {
    if (file < 0)
        file = ::open(part.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (file < 0)
        return full = errno == ENOSPC, false;
    sum.Add(piece);
    while (!piece.empty()) {
        auto wrote = ::write(file, piece.data(), piece.size());
        if (wrote < 0 && errno == EINTR)
            continue;
        if (wrote < 0)
            return full = errno == ENOSPC || errno == EDQUOT, false;
        piece.remove_prefix(std::size_t(wrote));
        contentLoaded += wrote;
    }
    return true;
}

BundleDownload::BundleDownload(const std::string& url, std::string path, std::int64_t expectedSize, int patience)
    : sink(std::make_shared<Sink>()), savePath(std::move(path)) {
    static std::atomic<int> count = 0;
    sink->part = savePath + ".part" + std::to_string(++count);  // an interrupted one may still be writing
    Engine::HttpRequest request;
    request.url = url;
    request.timeout = 0;
    request.stallTimeout = patience;
    request.maxBody = expectedSize >= 0 ? std::size_t(expectedSize) : std::size_t(2) << 30;
    request.receive = [sink = sink](std::string_view piece) { return sink->Receive(piece); };
    request.onLength = [sink = sink](long long length) { sink->contentLength = length; };
    transfer = std::make_unique<Engine::HttpTransfer>(std::move(request));
}
BundleDownload::~BundleDownload() = default;

float BundleDownload::Progress() const {
    auto length = sink->contentLength.load();
    return length > 0 ? std::min(1.0f, float(sink->contentLoaded) / float(length)) : 0;
}

std::shared_ptr<ContentBundle> BundleDownload::Finish(const std::string& expectedHash) {
    auto& response = transfer->Response();
    auto length = sink->contentLength.load(), loaded = sink->contentLoaded.load();
    if (loaded < length)
        Lodestar::Log::Warning("Something wrong, loaded {0} of {1} bytes. Clearing downloaded data", loaded, length);
    if (sink->full)
        error = "the disk is full";
    else if (!response.error.empty())
        error = response.error;
    else if (response.status != 200)
        error = "status " + std::to_string(response.status);
    else if (loaded != length || sink->file < 0)
        return nullptr;
    else if (Sha256::IsOne(expectedHash) && sink->sum.Hex() != expectedHash)
        error = "the file is not the one that the manifest names";
    if (!error.empty())
        return nullptr;
    bool written = ::fsync(sink->file) == 0;
    written &= ::close(std::exchange(sink->file, -1)) == 0;
    auto bundle = written ? ContentBundle::Open(sink->part, &error) : nullptr;
    if (written && !bundle)
        return nullptr;  // what can't be opened replaces nothing
    if (!written || ::rename(sink->part.c_str(), savePath.c_str()) != 0) {
        sink->full = errno == ENOSPC || errno == EDQUOT;
        error = std::strerror(errno);
        return nullptr;
    }
    sink->part.clear();
    return bundle;
}

}
