#pragma once
#include "framework/core/BaseSettingsAsset.h"
#include "services/sdk/AskLibrary.h"
#include "services/sdk/Publisher.h"
#include "services/sdk/publisherGameReporting.h"
#include "services/sdk/publisherManager.h"
#include "services/sdk/publisherSocial.h"

namespace Bramblewick::Publisher {

using PublisherSdk::AskLibrary;

class PublisherSettings : public BaseSettingsAsset {  // assets/resources/Publisher.json
public:
    std::string applicationId;  // under which the store knows the game: "com.firm.game"
    std::string storePageUrl;   // its page there
    REFLECT(applicationId, storePageUrl)
};

// The publisher's library as the game's rooms know it. A report that fails reaches the caller; a page that doesn't
// open, or an account that isn't told, is no reason to end a game.
class PublisherSdkController : public Object, public GameReporter, public PublisherGeneral {
public:
    void LogEvent(const std::string& name, std::int64_t value, std::int64_t level, const std::string& details1,
        const std::string& details2, const std::string& details3, const std::string& additionalDetails) override {
        reporting->logCustomEventSerialized(name, value, level, details1, details2, details3, additionalDetails);
    }
    void LogCustomPlacement(const std::string& placement) override { reporting->logCustomPlacement(placement); }

    void ShowSupport() override {
        AskLibrary([this] { manager->showSupport(); });
    }
    void ShowTerms() override {
        AskLibrary([this] { manager->showTerms(); });
    }
    void ShowPrivacy() override {
        AskLibrary([this] { manager->showPrivacy(); });
    }
    void OpenUrl(const std::string& url) override {
        AskLibrary([&] { manager->showWebBrowser(url); });
    }
    void Update() override {
        AskLibrary([this] { manager->OpenAppStore(settings->storePageUrl); });
    }
    bool CanUpdate() const override { return !settings->storePageUrl.empty(); }
    void SetUserId(std::int64_t id) override {
        AskLibrary([&] { manager->setUserID(id); });
    }
    void PresentSignIn() override {
        AskLibrary([this] { social->presentSignIn(); });
    }
    std::string currentSocialId() const override {
        return AskLibrary([this] { return social->currentSocialId().value_or(""); });
    }

private:
    Dependency<PublisherSettings> settings{this};
    Dependency<PublisherSdk::publisherManager> manager{this};
    Dependency<PublisherSdk::publisherGameReporting> reporting{this};
    Dependency<PublisherSdk::publisherSocial> social{this};
};

}
