#include "services/sdk/LocalPages.h"
#include "engine/scene/World.h"
#include "framework/core/Log.h"
#include "services/sdk/PlatformDialog.h"
#include "services/sdk/SystemProgram.h"
#include "text/Strings.h"
#include <filesystem>

namespace PublisherSdk {

void LocalPages::OnInjected() {
    auto offer = [this](const char* method, auto call) { sdk->Offer("publisherManagerEngineWrapper", method, call); };
    offer("userID", [this] { return user; });
    offer("setUserID", [this](std::int64_t id) { user = id; });
    offer("isInitialized", [] { return true; });
    offer("showSupport", [this] { OpenPage("support"); });
    offer("showTerms", [this] { OpenPage("terms"); });
    offer("showPrivacy", [this] { OpenPage("privacy"); });
    offer("showWebBrowser", [this](const std::string& address) { OpenAddress(address); });
    offer("openAppStore", [this](const std::string& address) { OpenAddress(address); });
}

void LocalPages::OpenPage(const char* name) {
    auto page = world().assetFolder + "/pages/" + name;
    auto translated = page + "." + Bramblewick::Strings::Of(world()).CurrentLocale() + ".html";
    Open(std::filesystem::exists(translated) ? translated : page + ".html");
}

void LocalPages::OpenAddress(const std::string& address) {
    if (address.starts_with("https://") || address.starts_with("http://"))
        Open(address);
    else
        Lodestar::Log::Warning("No page can be opened at {0}", address);
}

void LocalPages::Open(const std::string& address) {
    auto failed = std::make_shared<std::atomic<bool>>(false);
    if (!Bramblewick::StartProgram({"xdg-open", address}, failed))
        *failed = true;
    StartRoutine(TellOfFailure(address, failed));
}

// A tap that opens nothing would look like a broken button.
Engine::Routine LocalPages::TellOfFailure(std::string address, std::shared_ptr<std::atomic<bool>> failed) {
    constexpr double patience = 10;  // seconds; browsers that open only later don't fail any more
    const double end = world().scheduler.RealNow() + patience;
    while (!*failed && world().scheduler.RealNow() < end)
        co_await Engine::NextFrame{};
    if (!*failed)
        co_return;
    Lodestar::Log::Info("There is no browser to show {0}", address);
    auto& strings = Bramblewick::Strings::Of(world());
    if (dialog)
        dialog->Show(strings.Get("no_browser_title"), strings.Get("no_browser_text"), strings.Get("button_ok"), "", {});
}

}
