#pragma once
#include "framework/core/CrashPolicy.h"
#include "framework/link/IRpcClient.h"
#include "framework/link/Requests.h"
#include "framework/persistence/Storage.h"

namespace Bramblewick {

// Sends a log to the server, with the save that it belongs to. What didn't arrive goes again at the next start, and so
// does the trace of a crash that let the game say no more.
class CrashLogComponent : public Object, public LogSender {
public:
    void OnInjected() override;
    void SendLog(const std::string& text, std::function<void(bool sent)> onComplete) override;

private:
    void SendKept();  // of an earlier run
    std::optional<Lodestar::PutLogArguments> ReadKept();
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
