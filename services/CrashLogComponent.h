#pragma once
#include "framework/core/CrashPolicy.h"
#include "framework/link/IRpcClient.h"
#include "framework/persistence/Storage.h"

namespace Bramblewick {

class CrashLogComponent : public Object, public LogSender {
public:
    void OnInjected() override;
    void SendLog(const std::string& text, std::function<void(bool sent)> onComplete) override;

private:
    Dependency<IRpcClient> rpc{this};
    Dependency<CloudStorage> storage{this};
    std::function<void(bool)> logsSent;  // told by the next heartbeat that is answered
};

}
