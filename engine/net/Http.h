#pragma once
#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

struct HttpResponse {
    int status = 0;                // 0: no answer
    std::string body;              // also of error statuses
    std::string error;             // why there is no answer, or why it is incomplete
    bool nameNotResolved = false;  // the host's name has no address: most likely no network
};

struct HttpRequest {
    std::string url;
    bool post = false;
    std::string body, contentType;
    int timeout = 120000;             // milliseconds, for all of it; 0: none
    int stallTimeout = 0;             // milliseconds without a byte; 0: none
    std::size_t maxBody = 64u << 20;  // more is an error
    // Given a receiver, a successful answer's body goes there piece by piece, on the worker's thread; false stops.
    std::function<bool(std::string_view piece)> receive;
    std::function<void(long long length)> onLength;  // announced; not called when it isn't

    HttpResponse Run(const std::atomic<bool>* cancelled = nullptr) const;
};

// One request on a thread of its own. Destroying it cancels; the worker then ends by itself and reports to nobody.
class HttpTransfer {
public:
    explicit HttpTransfer(HttpRequest request);
    ~HttpTransfer();
    bool Done() const;
    const HttpResponse& Response() const;  // once done
    void Cancel();

private:
    struct Shared {
        HttpRequest request;
        HttpResponse response;
        std::atomic<bool> done = false, cancelled = false;
    };
    std::shared_ptr<Shared> shared;
};

std::string PercentEncode(std::string_view text);

}
