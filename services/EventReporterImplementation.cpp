#include "services/EventReporterImplementation.h"
#include "engine/console/Console.h"
#include "framework/core/Log.h"
#include "framework/link/Requests.h"

namespace Bramblewick {

static constexpr const char *reporterComponent = "eventreporter", *sendMethod = "send";

using Lodestar::GameEventInfo;

void EventReporterImplementation::OnInjected() {
    if (!world().dataFolder.empty())
        queue = ReportQueue(world().dataFolder + "/server.reports");
    rpc->OnHeartBeatSent.Add(this, [this](bool answeredWell) { OnHeartBeatSent(answeredWell); });
    core->onStart.Add(this, [this] { SendEvents(); });  // what the last run couldn't
    Engine::Console::Of(*this).Add(this, "ServerReports", "Those that the game server has not got yet", [this] {
        for (auto& event : queue.Waiting())
            Lodestar::Log::Info(event);
    });
}

void EventReporterImplementation::Log(const std::string& gameEvent, JsonText data) {
    Lodestar::Log::Info("Report: " + gameEvent + " " + data.text);
    queue.Add(ToJson(GameEventInfo{gameEvent, std::move(data), time->Timestamp()}));
}

void EventReporterImplementation::SendEvents() {
    if (isSending || rpc->SilenceMode() || queue.Waiting().empty())
        return;
    std::string events;
    for (auto& event : queue.Batch())
        events += (events.empty() ? "" : ",") + event;
    rpc->Send({reporterComponent, sendMethod, {"{\"events\":[" + events + "]}"}});
    isSending = true;
}

void EventReporterImplementation::OnHeartBeatSent(bool answeredWell) {
    if (!isSending || rpc->IsWaiting(reporterComponent, sendMethod))
        return;  // it went without them
    isSending = false;
    bool wasFull = queue.Batch().size() == ReportQueue::batchSize;
    if (answeredWell)
        queue.Arrived();
    if (answeredWell && wasFull)
        SendEvents();
}

}
