#pragma once
#include "framework/core/Core.h"
#include "framework/link/IRpcClient.h"
#include "framework/link/Time.h"
#include "services/EventReporter.h"
#include "services/sdk/ReportQueue.h"

namespace Bramblewick {

class EventReporterImplementation : public Object, public EventReporter {
public:
    void OnInjected() override;
    void SendEvents() override;

private:
    void Log(const std::string& gameEvent, JsonText data) override;
    void OnHeartBeatSent(bool answeredWell);

    Dependency<IRpcClient> rpc{this};
    Dependency<Time> time{this};
    Dependency<Core> core{this};
    ReportQueue queue;
    bool isSending = false;
};

}
