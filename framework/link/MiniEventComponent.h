#pragma once
#include "framework/core/Core.h"
#include "framework/link/Answers.h"
#include "framework/link/IRpcClient.h"
#include "framework/link/MiniEvents.h"

namespace Lodestar {

struct MiniEventClientRpc {
    virtual void onGetCurrent(const SetCurrentEventsArguments& arguments) = 0;
    virtual void onGetEvent(const SetEventArguments& arguments) = 0;
    static const RpcMethodTable& RpcMethods() {
        static const RpcMethodTable table{RpcMethod<&MiniEventClientRpc::onGetCurrent>("onGetCurrent"),
            RpcMethod<&MiniEventClientRpc::onGetEvent>("onGetEvent")};
        return table;
    }

protected:
    ~MiniEventClientRpc() = default;
};

class MiniEventComponent : public Engine::Object, public MiniEventsInfo, public MiniEventClientRpc {
public:
    void OnInjected() override;
    const std::optional<std::vector<MiniEvent>>& Current() const override { return current; }
    const std::optional<MiniEvent>& Next() const override { return next; }
    void UpdateEvents() override;
    void GetEvent(
        const std::string& id, std::function<void(const MiniEvent&)> callback);  // only the last callback is kept
    void onGetCurrent(const SetCurrentEventsArguments& arguments) override;
    void onGetEvent(const SetEventArguments& arguments) override;

private:
    Engine::Dependency<IRpcClient> rpc{this};
    Engine::Dependency<RpcSystem> system{this};
    bool isAsked = false;  // and hasn't answered
    std::optional<std::vector<MiniEvent>> current;
    std::optional<MiniEvent> next;
    std::function<void(const MiniEvent&)> eventUpdated;
};

}
