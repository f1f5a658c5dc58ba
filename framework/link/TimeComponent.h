#pragma once
#include "framework/core/Core.h"
#include "framework/link/Answers.h"
#include "framework/link/IRpcClient.h"
#include "framework/link/Time.h"

namespace Lodestar {

struct TimeClientRpc {
    virtual void onGetServerTime(const SetServerTimeArguments& arguments) = 0;
    static const RpcMethodTable& RpcMethods() {
        static const RpcMethodTable table{RpcMethod<&TimeClientRpc::onGetServerTime>("onGetServerTime")};
        return table;
    }

protected:
    ~TimeClientRpc() = default;
};

class TimeComponent : public Engine::Object, public Time, public TimeClientRpc {
public:
    void OnInjected() override;
    DateTime ServerNow() const override { return now == DateTime{} ? ClientNow() : now; }
    std::int64_t Timestamp() const override { return ServerNow().Unix(); }
    DateTime ClientNow() const override { return DateTime::Now(); }
    std::int32_t CurTime() const { return std::int32_t(Timestamp()); }
    void SetCurTime(std::int32_t seconds) { savedNow = DateTime::FromUnix(seconds); }
    void onGetServerTime(const SetServerTimeArguments& arguments) override;
    // Goes on while the machine sleeps, and can't be set. A test has its own.
    std::function<TimeSpan()> deviceClock = SinceBoot;

private:
    static TimeSpan SinceBoot();
    void Update();
    TimeSpan Slept() const;  // since the last frame
    void Ask();
    Engine::Dependency<Core> core{this};
    Engine::Dependency<IRpcClient> rpc{this};
    Engine::Dependency<RpcSystem> system{this};
    DateTime now, savedNow;    // DateTime{}: not known yet
    TimeSpan lastFrame{};      // by the device's clock
    bool isAnswerOld = false;  // the machine has slept: the next one may tell the time of before
};

}
