#include "framework/core/CrashPolicy.h"
#include "engine/base/Files.h"
#include "framework/core/Log.h"

namespace Bramblewick {

ExceptionListener& ExceptionListener::WarmUp(World& world) {
    if (auto found = world.FindService<ExceptionListener>()) return *found;
    auto& made = world.AddService(std::make_unique<ExceptionListener>());
    world.journal.onMessage.Add(&made, [&made](Severity severity, const std::string& text) { made.Hear(severity, text); });
    made.enabled = true;                        // settings that can't be read are a release build's
    made.enabled = !world.FindService<Core>()->LoadConfig()->developerMode;
    Log::Info("warming up exception listener");
    return made;
}

void ExceptionListener::BuildUp() {
    world().injector->BuildUp(*this);
    wasBuiltUp = true;
}

void ExceptionListener::CrashApp() { world().Quit(); }

void ExceptionListener::Hear(Severity severity, const std::string& text) {
    messages.emplace_back(severity, text);
    if (messages.size() > 2000) messages.pop_front();
    if (severity != Severity::Exception || !enabled) return;
    // One report at most: an exception in it, or during it, quits at once or leaves it to its end.
    if (crashExecute) return;
    if (wasBuiltUp && core->IsCreated() && network->HasConnection()) {
        crashExecute = true;
        core->StartRoutine(Report());
    } else {
        CrashApp();
    }
}

Routine ExceptionListener::Report() {
    // Real time, for the game may be paused. Whatever fails in here, the game ends.
    struct Ending { ExceptionListener& listener; ~Ending() { listener.CrashApp(); } } ending{*this};
    auto path = world().dataFolder + "/tmplog.html";
    WriteLog(path);
    co_await RealSeconds{1};
    auto log = ReadFile(path);
    logSender->SendLog(log.value_or(""), [this](bool sent) {
        Log::Info("Sending log {0}", sent ? "successful" : "failed");
        CrashApp();
    });
    co_await RealSeconds{1};
}

void ExceptionListener::WriteLog(const std::string& path) const {
    static constexpr const char* colours[] = {"#333", "#a60", "#c00", "#c00"};
    std::string page = "<!DOCTYPE html><meta charset=\"utf-8\"><title>Log</title><body style=\"font:13px monospace;white-space:pre-wrap\">\n";
    for (auto& [severity, text] : messages) {
        page.append("<div style=\"color:").append(colours[int(severity)]).append("\">");
        for (char c : text) {
            if (c == '<') page += "&lt;";
            else if (c == '&') page += "&amp;";
            else page += c;
        }
        page += "</div>\n";
    }
    std::string error;
    if (!WriteFile(path, page, &error)) Log::Error("The log can't be written: " + error);
}

}
