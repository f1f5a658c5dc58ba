#pragma once
#include "framework/core/CrashPolicy.h"
#include "framework/link/IRpcClient.h"
#include "framework/persistence/Storage.h"

namespace Bramblewick {

// Sends a log to the server, with the save that it belongs to. The last one that didn't arrive goes again at the next
// start.
class CrashLogComponent : public Object, public LogSender {
public:
    void OnInjected() override;
    void SendLog(const std::string& text, std::function<void(bool sent)> onComplete) override;

private:
    void SendKept(const std::string& report);  // of an earlier run
    void Send(const std::string& report);
    void OnHeartBeatSent(bool answeredWell);
    std::string File() const;  // empty: this world keeps nothing

    Dependency<IRpcClient> rpc{this};
    Dependency<CloudStorage> storage{this};
    Dependency<Core> core{this};
    std::function<void(bool)> logsSent;
    bool isSending = false;
};

}
