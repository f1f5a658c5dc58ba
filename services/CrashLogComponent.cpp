#include "services/CrashLogComponent.h"
#include "content/AssetBundleManager.h"
#include "engine/base/Files.h"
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
    core->onStart.Add(this, [this] {
        if (auto report = ReadFile(File()))
            SendKept(*report);
    });
}

void CrashLogComponent::SendKept(const std::string& text) {
    try {
        Send(ToJson(Engine::FromJson<PutLogArguments>(text, {.source = "crash.report"})));
    } catch (const Engine::JsonError& error) {
        Lodestar::Log::Warning("The log of an earlier crash is damaged and goes nowhere: {0}", error.what());
        std::error_code none;
        std::filesystem::remove(File(), none);
    }
}

void CrashLogComponent::SendLog(const std::string& text, std::function<void(bool)> onComplete) {
    logsSent = std::move(onComplete);
    auto content = world().FindService<AssetBundles::AssetBundleManager>();
    auto version = content ? content->ContentVersion() : std::string();
    auto latest = text.size() > maxLog ? text.substr(text.size() - maxLog) : text;
    auto report = ToJson(PutLogArguments{latest, storage->Data(), version});
    if (!File().empty())
        WriteFile(File(), report);
    Send(report);
}

void CrashLogComponent::Send(const std::string& report) {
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
