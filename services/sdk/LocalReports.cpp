#include "services/sdk/LocalReports.h"
#include "engine/console/Console.h"
#include "framework/core/Log.h"
#include "framework/link/AuthComponent.h"
#include "framework/link/Net.h"

namespace PublisherSdk {

namespace {

struct Event {  // as the publisher gets it
    std::string name;
    std::int64_t value = 0, level = 0;
    std::string details1, details2, details3;
    JsonText additionalDetails = {};
    std::int64_t created = 0;  // milliseconds since 1970
    REFLECT(name, value, level, details1, details2, details3, additionalDetails, created)
};

struct Placement {
    std::string placement;
    std::int64_t created = 0;
    REFLECT(placement, created)
};

std::int64_t Now() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

}

void LocalReports::OnInjected() {
    if (!world().dataFolder.empty())
        queue = Bramblewick::ReportQueue(world().dataFolder + "/publisher.reports");
    sdk->Offer("publisherGameReportingEngineWrapper", "logCustomEvent",
        [this](const std::string& name, std::int64_t value, std::int64_t level, const std::string& details1,
            const std::string& details2, const std::string& details3, const std::string& additionalDetails) {
            Event event{name, value, level, details1, details2, details3, {}, Now()};
            if (!additionalDetails.empty())
                event.additionalDetails = {Json::Parse(additionalDetails).Print()};
            Add(details1 + " " + details2 + " " + details3 + " " + name + " " + std::to_string(value), event);
            return true;
        });
    sdk->Offer("publisherGameReportingEngineWrapper", "logCustomPlacement",
        [this](const std::string& placement) { Add("placement " + placement, Placement{placement, Now()}); });
    core->onStart.Add(this, [this] { Send(); });  // what the last run couldn't
    core->onApplicationPause.Add(this, [this] { Send(); });
    Console::Of(*this).Add(this, "Reports", "Those that the publisher has not got yet", [this] {
        for (auto& report : queue.Waiting())
            Lodestar::Log::Info(report);
    });
}

template <class T> void LocalReports::Add(const std::string& summary, const T& report) {
    Lodestar::Log::Info("Report: " + summary);
    queue.Add(ToJson(report));
    if (queue.Waiting().size() >= Bramblewick::ReportQueue::batchSize)
        Send();
}

void LocalReports::Send() {
    auto& server = core->config().MainHttpRpcClient;
    if (request || server.silenceMode || queue.Waiting().empty())
        return;
    std::string list;
    for (auto& report : queue.Batch())
        list += (list.empty() ? "[" : ",") + report;
    request =
        net->MakeHttpPostRequest(server.serverUrl + "/reports?device=" + Lodestar::InstallationId(world(), "device"),
            Engine::PercentEncode(list + "]"), [this](int status, const std::string&) {
                request = nullptr;
                if (status != 200)
                    return;  // the same batch goes again
                queue.Arrived();
                Send();
            });
}

}
