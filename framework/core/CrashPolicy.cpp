#include "framework/core/CrashPolicy.h"
#include "engine/base/Files.h"
#include "engine/console/Console.h"
#include "framework/core/Log.h"

namespace Bramblewick {

ExceptionListener& ExceptionListener::WarmUp(World& world) {
    if (auto found = world.FindService<ExceptionListener>())
        return *found;
    auto& console = Console::Of(world.journal);  // hears of it first
    auto& made = world.AddService(std::make_unique<ExceptionListener>());
    world.journal.onMessage.Add(&made, [&made](Severity severity, const std::string&) { made.Hear(severity); });
    made.enabled = true;  // settings that can't be read are a release build's
    made.enabled = !world.FindService<Core>()->LoadConfig()->developerMode;
    console.openOnException = !made.enabled;
    Log::Info("warming up exception listener");
    return made;
}

void ExceptionListener::BuildUp() {
    world().injector->BuildUp(*this);
    wasBuiltUp = true;
}

void ExceptionListener::CrashApp() { world().Quit(); }

void ExceptionListener::Hear(Severity severity) {
    if (severity != Severity::Exception || !enabled)
        return;
    // One report at most: an exception in it, or during it, quits at once or leaves it to its end.
    if (crashExecute)
        return;
    if (wasBuiltUp && core->IsCreated() && network->HasConnection()) {
        crashExecute = true;
        core->StartRoutine(Report());
    } else {
        CrashApp();
    }
}

Routine ExceptionListener::Report() {
    // Real time, for the game may be paused. Whatever fails in here, the game ends.
    struct Ending {
        ExceptionListener& listener;
        ~Ending() { listener.CrashApp(); }
    } ending{*this};
    auto path = world().dataFolder + "/tmplog.html";
    if (!Console::Of(*this).ExportHtml(path))
        Log::Error("The log can't be written");
    co_await RealSeconds{1};
    auto log = ReadFile(path);
    logSender->SendLog(log.value_or(""), [this](bool sent) {
        Log::Info("Sending log {0}", sent ? "successful" : "failed");
        CrashApp();
    });
    co_await RealSeconds{1};
}

}
