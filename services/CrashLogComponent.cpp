#include "services/CrashLogComponent.h"
#include "content/AssetBundleManager.h"
#include "engine/base/Files.h"
#include <filesystem>

namespace Bramblewick {

static constexpr const char *componentId = "crashLog", *putLogMethod = "putLog";

namespace {
struct PutLogArguments {
    std::string log;
    Lodestar::Storage::Texts save;
    std::string version;
    std::int32_t platform = 2;
    REFLECT(log, save, version, platform)
};
}

std::string CrashLogComponent::File() const {
    return world().dataFolder.empty() ? std::string() : world().dataFolder + "/crash.report";
}

void CrashLogComponent::OnInjected() {
    rpc->OnHeartBeatSent.Add(this, [this](bool answeredWell) { OnHeartBeatSent(answeredWell); });
    core->onStart.Add(this, [this] {
        if (auto report = ReadFile(File()))
            Send(*report);
    });
}

void CrashLogComponent::SendLog(const std::string& text, std::function<void(bool)> onComplete) {
    logsSent = std::move(onComplete);
    auto content = world().FindService<AssetBundles::AssetBundleManager>();
    auto version = content ? content->ContentVersion() : std::string();
    auto report = ToJson(PutLogArguments{text, storage->Data(), version});
    if (!File().empty())
        WriteFile(File(), report);
    Send(report);
}

void CrashLogComponent::Send(const std::string& report) {
    rpc->SendImmediately({componentId, putLogMethod, {report}});
    isSending = true;
}

void CrashLogComponent::OnHeartBeatSent(bool answeredWell) {
    if (!isSending || rpc->IsWaiting(componentId, putLogMethod))
        return;  // it went without the log
    isSending = false;
    std::error_code error;
    if (answeredWell)
        std::filesystem::remove(File(), error);
    if (auto told = std::exchange(logsSent, nullptr))
        told(answeredWell);
}

}
