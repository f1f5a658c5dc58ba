#include "services/CrashLogComponent.h"
#include "content/AssetBundleManager.h"

namespace Bramblewick {

namespace {
struct PutLogArguments {
    std::string log;
    Lodestar::Storage::Texts save;
    std::string version;
    std::int32_t platform = 2;
    REFLECT(log, save, version, platform)
};
}

void CrashLogComponent::OnInjected() {
    rpc->OnHeartBeatSent.Add(this, [this](bool sent) {
        if (auto told = std::exchange(logsSent, nullptr))
            told(sent);
    });
}

void CrashLogComponent::SendLog(const std::string& text, std::function<void(bool)> onComplete) {
    logsSent = std::move(onComplete);
    auto content = world().FindService<AssetBundles::AssetBundleManager>();
    auto version = content ? content->ContentVersion() : std::string();
    rpc->SendImmediately("crashLog", "putLog", PutLogArguments{text, storage->Data(), version});
}

}
