#include "framework/link/Net.h"
#include <thread>

namespace Lodestar {

// What the worker writes before `done` is set, and the main thread reads after it.
struct Net::NetJob {
    HttpRequest request;
    ResultHandler handler, onWorker;
    int status = noAnswer;
    std::string body, warning;
    std::atomic<bool> done = false, cancelled = false;

    void Run() {
        try {
            auto response = request.Run(&cancelled);
            if (response.status) {
                status = response.status;
                body = std::move(response.body);
            } else if (response.nameNotResolved)
                status = nameNotResolved;
            if (onWorker && !cancelled)
                onWorker(status, body);
        } catch (const std::exception& error) {
            status = noAnswer;
            warning = error.what();
        }
        done = true;
    }
};

Net::~Net() {
    Stop();
    // A program that ends takes from its threads what they stand on. A stopped request notices within a second.
    for (int i = 0; *working > 0 && i < 300; ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
}

void Net::OnInjected() {
    core->onUpdate.Add(this, [this] { Update(); });
    core->onStop.Add(this, [this] { Stop(); });
}

INet::Handle Net::Start(HttpRequest request, ResultHandler handler, ResultHandler onWorker) {
    auto job = std::make_shared<NetJob>();
    request.maxBody = 16u << 20;
    job->request = std::move(request);
    job->handler = std::move(handler);
    job->onWorker = std::move(onWorker);
    jobs.push_back(job);
    ++*working;
    std::thread([job, working = working]() mutable {
        job->Run();
        job.reset();
        --*working;
    }).detach();  // a stopped one ends by itself and reports to nobody
    return job;
}

INet::Handle Net::MakeHttpGetRequest(std::string url, ResultHandler handler, ResultHandler onWorker) {
    HttpRequest request;
    request.url = std::move(url);
    return Start(std::move(request), std::move(handler), std::move(onWorker));
}

INet::Handle Net::MakeHttpPostRequest(
    std::string url, std::string data, ResultHandler handler, ResultHandler onWorker) {
    HttpRequest request;
    request.url = std::move(url);
    request.post = true;
    request.contentType = "application/x-www-form-urlencoded";
    request.body = "data=" + std::move(data);
    return Start(std::move(request), std::move(handler), std::move(onWorker));
}

bool Net::StopHttpRequest(const Handle& handle) {
    auto job = std::find(jobs.begin(), jobs.end(), handle);
    if (job == jobs.end())
        return false;
    (*job)->cancelled = true;
    jobs.erase(job);
    return true;
}

void Net::Wait(const Handle& handle, float seconds) {
    auto job = std::find(jobs.begin(), jobs.end(), handle);
    if (job == jobs.end())
        return;
    constexpr float step = 0.002f;
    for (float waited = 0; waited < seconds && !(*job)->done; waited += step)
        std::this_thread::sleep_for(std::chrono::duration<float>(step));
}

void Net::Stop() {
    for (auto& job : jobs)
        job->cancelled = true;
    jobs.clear();
}

void Net::Update() {
    std::vector<std::shared_ptr<NetJob>> finished;
    for (auto& job : jobs)
        if (job->done)
            finished.push_back(job);
    for (auto& job : finished) {
        if (!StopHttpRequest(job))
            continue;  // a handler before has stopped it
        if (!job->warning.empty())
            Log::Warning("[NetJob] " + job->warning);
        Guard(world(), "answer of the server", [&] { job->handler(job->status, job->body); });
    }
}

}
