#include "services/CrashLogComponent.h"
#include "content/AssetBundleManager.h"
#include "engine/base/Files.h"
#include "engine/console/Console.h"
#include "framework/core/Log.h"
#include "framework/link/Requests.h"
#include <filesystem>

namespace Bramblewick {

static constexpr const char *crashLogComponent = "crashLog", *putLogMethod = "putLog";

// A report that the server refuses for its size would spoil a heartbeat at every start.
static constexpr std::size_t maxLog = 1u << 20;

using Lodestar::PutLogArguments;

std::string CrashLogComponent::File() const {
    return world().dataFolder.empty() ? std::string() : world().dataFolder + "/crash.report";
}

void CrashLogComponent::OnInjected() {
    rpc->OnHeartBeatSent.Add(this, [this](bool answeredWell) { OnHeartBeatSent(answeredWell); });
    core->onStart.Add(this, [this] { SendKept(); });
}

void CrashLogComponent::SendKept() {
    if (File().empty())
        return;
    std::error_code none;
    const auto traces = world().dataFolder + "/crash.log";
    if (auto text = ReadFile(traces)) {
        SendLog("<pre>" + Engine::AsHtml(*text) + "</pre>\n", {});
        if (std::filesystem::exists(File(), none))  // else the disk is full
            std::filesystem::remove(traces, none);
    } else if (auto kept = ReadKept())
        Send(ToJson(*kept));
}

std::optional<PutLogArguments> CrashLogComponent::ReadKept() {
    auto text = ReadFile(File());
    if (!text)
        return {};
    try {
        return Engine::FromJson<PutLogArguments>(*text, {.source = "crash.report"});
    } catch (const Engine::JsonError& error) {
        Lodestar::Log::Warning("The log of an earlier crash is damaged and goes nowhere: {0}", error.what());
        std::error_code none;
        std::filesystem::remove(File(), none);
        return {};
    }
}

void CrashLogComponent::SendLog(const std::string& text, std::function<void(bool)> onComplete) {
    logsSent = std::move(onComplete);
    auto kept = ReadKept();
    auto log = kept ? kept->log + text : text;
    if (log.size() > maxLog)
        log.erase(0, log.size() - maxLog);
    auto content = world().FindService<AssetBundles::AssetBundleManager>();
    auto version = content ? content->ContentVersion() : std::string();
    auto report = ToJson(PutLogArguments{log, storage->Data(), version});
    if (!File().empty())
        WriteFile(File(), report);
    Send(report);
}

void CrashLogComponent::Send(const std::string& report) {
    rpc->TakeBack(crashLogComponent, putLogMethod);  // the new one contains it
    rpc->SendImmediately({crashLogComponent, putLogMethod, {report}});
    isSending = true;
}

void CrashLogComponent::OnHeartBeatSent(bool answeredWell) {
    if (!isSending || rpc->IsWaiting(crashLogComponent, putLogMethod))
        return;  // it went without the log
    isSending = false;
    std::error_code error;
    if (answeredWell)
        std::filesystem::remove(File(), error);
    if (auto told = std::exchange(logsSent, nullptr))
        told(answeredWell);
}

}
