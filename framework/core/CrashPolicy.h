#pragma once
#include "framework/core/Core.h"

namespace Bramblewick {

struct LogSender {  // sends a log to the game server
    virtual void SendLog(const std::string& text, std::function<void(bool sent)> onComplete) = 0;
};
struct ConnectionState {
    virtual bool HasConnection() const = 0;
};

// Without --developer an exception that reaches the journal ends the game. If there is a connection the log goes
// to the server first. Add it as early as possible, and BuildUp once the core has started.
class ExceptionListener : public Engine::Service {
public:
    static ExceptionListener& WarmUp(World& world);  // the one of this world, made when there is none
    void BuildUp();
    void CrashApp();
    bool Enabled() const { return enabled; }

private:
    void Hear(Severity severity);
    Routine Report();
    std::string ReadLog();
    Dependency<LogSender> logSender{this};
    Dependency<Core> core{this};
    Dependency<ConnectionState> network{this};
    bool enabled = false, wasBuiltUp = false, crashExecute = false;
};

}
