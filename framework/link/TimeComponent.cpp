#include "framework/link/TimeComponent.h"
#include <ctime>

namespace Lodestar {

using std::chrono::duration_cast;

TimeSpan TimeComponent::SinceBoot() {
    timespec time{};
    ::clock_gettime(CLOCK_BOOTTIME, &time);
    return duration_cast<TimeSpan>(std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec));
}

void TimeComponent::OnInjected() {
    lastFrame = deviceClock();
    core->onReady.Add(this, [this] { CorrectTime(float(TotalSeconds(now - savedNow))); });
    core->onUpdate.Add(this, [this] { Update(); });
    system->onRpcError.Add(this, [this](const ErrorArguments&) { Ask(); });
    Ask();
}

void TimeComponent::Update() {
    const auto slept = Slept();
    lastFrame = deviceClock();
    if (now == DateTime{})
        return;
    now.ticks += duration_cast<TimeSpan>(std::chrono::duration<double>(world().scheduler.RealDeltaTime())) + slept;
    isAnswerOld |= slept != TimeSpan{};
}

// Frames tell the time, in a test faster than it is. While the machine sleeps there are none.
TimeSpan TimeComponent::Slept() const {
    const auto passed = deviceClock() - lastFrame;
    return passed < std::chrono::seconds(30) ? TimeSpan{} : passed;
}

void TimeComponent::Ask() {  // one question at a time, however many failures there are
    if (!rpc->IsWaiting("time", "getServerTime"))
        rpc->Send("time", "getServerTime", NoArguments{});
}

void TimeComponent::onGetServerTime(const SetServerTimeArguments& arguments) {
    auto time = DateTime::FromUnix(arguments.serverTime);
    if (now != DateTime{}) {
        if (Slept() != TimeSpan{} || std::exchange(isAnswerOld, false))
            return Ask();
        // It names a whole second.
        time = std::clamp(now, time, time + std::chrono::milliseconds(999));
        CorrectTime(float(TotalSeconds(time - now)));
    }
    now = time;
    Ask();  // each answer asks again: that keeps the heartbeat going
}

}
