#pragma once
#include "engine/net/Http.h"
#include "framework/core/Core.h"
#include "framework/core/Log.h"
#include <atomic>

namespace Lodestar {

// HTTP requests to the game server. Each runs on a thread of its own; its handler is called once on the main thread, in
// the frame after the answer, unless it was stopped.
class INet {
public:
    static constexpr int noAnswer = 306, nameNotResolved = 403;  // stand for a status
    using ResultHandler = std::function<void(int status, const std::string& body)>;
    using Handle = std::shared_ptr<void>;
    // `onWorker` gets the same before, on the request's own thread: what takes time is done there.
    virtual Handle MakeHttpGetRequest(std::string url, ResultHandler handler, ResultHandler onWorker = {}) = 0;
    virtual Handle MakeHttpPostRequest(
        std::string url, std::string data, ResultHandler handler, ResultHandler onWorker = {}) = 0;
    virtual bool StopHttpRequest(const Handle& request) = 0;  // whether it was still running or waiting
    // Holds this thread until the answer is there, so many seconds at most. Its handler is called as ever.
    virtual void Wait(const Handle& request, float seconds) = 0;

protected:
    ~INet() = default;
};

class Net : public Engine::Object, public INet {
public:
    ~Net() override;
    void OnInjected() override;
    Handle MakeHttpGetRequest(std::string url, ResultHandler handler, ResultHandler onWorker) override;
    Handle MakeHttpPostRequest(
        std::string url, std::string data, ResultHandler handler, ResultHandler onWorker) override;
    bool StopHttpRequest(const Handle& request) override;
    void Wait(const Handle& request, float seconds) override;

private:
    struct NetJob;
    Handle Start(Engine::HttpRequest request, ResultHandler handler, ResultHandler onWorker);
    void Update();
    void Stop();
    Engine::Dependency<Core> core{this};
    std::vector<std::shared_ptr<NetJob>> jobs;                                          // in order of their start
    std::shared_ptr<std::atomic<int>> working = std::make_shared<std::atomic<int>>(0);  // threads, of stopped ones too
};

}
