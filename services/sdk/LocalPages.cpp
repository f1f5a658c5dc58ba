#include "services/sdk/LocalPages.h"
#include "engine/scene/World.h"
#include "framework/core/Log.h"
#include "services/sdk/SystemProgram.h"
#include <filesystem>

namespace PublisherSdk {

static void Open(const std::string& address) {
    if (!Bramblewick::StartProgram({"xdg-open", address}))
        Lodestar::Log::Info("There is no browser to show {0}", address);
}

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

void LocalPages::OpenPage(const char* name) const {
    auto page = world().assetFolder + "/pages/" + name;
    auto translated = page + "." + world().systemLanguage + ".html";
    Open(std::filesystem::exists(translated) ? translated : page + ".html");
}

void LocalPages::OpenAddress(const std::string& address) const {
    if (address.starts_with("https://") || address.starts_with("http://"))
        Open(address);
    else
        Lodestar::Log::Warning("No page can be opened at {0}", address);
}

}
