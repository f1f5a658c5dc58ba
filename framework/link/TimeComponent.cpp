#include "framework/link/TimeComponent.h"

namespace Lodestar {

void TimeComponent::OnInjected() {
    core->onReady.Add(this, [this] { CorrectTime(float(TotalSeconds(now - savedNow))); });
    core->onUpdate.Add(this, [this] {
        if (now != DateTime{})
            now.ticks += std::chrono::milliseconds(std::llround(world().scheduler.DeltaTime() * 1000.0));
    });
    system->onRpcError.Add(this, [this](const ErrorArguments&) { Ask(); });
    Ask();
}

void TimeComponent::Ask() {  // one question at a time, however many failures there are
    if (!rpc->IsWaiting("time", "getServerTime"))
        rpc->Send("time", "getServerTime", NoArguments{});
}

void TimeComponent::onGetServerTime(const SetServerTimeArguments& arguments) {
    auto time = DateTime::FromUnix(arguments.serverTime);
    if (now != DateTime{})
        CorrectTime(float(TotalSeconds(time - now)));
    now = time;
    Ask();  // each answer asks again: that keeps the heartbeat going
}

}
