#pragma once
#include "services/sdk/NotificationCenter.h"

namespace PublisherSdk {

struct publisherRect {
    float x = 0, y = 0, w = 0, h = 0;  // pixels
};

enum class publisherAnchorLocation { TOP, CENTER, BOTTOM, LEFT, RIGHT };

// The library's session, its pages and its button for other games.
class publisherManager : public NativeArea {
public:
    publisherManager() : NativeArea("publisherManagerEngineWrapper") {}

    std::int64_t userID() const { return Call<std::int64_t>("userID"); }
    void setUserID(std::int64_t id) { Call("setUserID", id); }
    std::int64_t sessionCount() const { return Call<std::int64_t>("sessionCount"); }
    bool isInitialLaunch() const { return Call<bool>("isInitialLaunch"); }
    bool isInitialized() const { return Call<bool>("isInitialized"); }

    void showMoreGames() { Call("showMoreGames"); }
    void showSupport() { Call("showSupport"); }
    void showPrivacy() { Call("showPrivacy"); }
    void showTerms() { Call("showTerms"); }
    void showWebBrowser(const std::string& startPage) { Call("showWebBrowser", startPage); }
    void removeWebBrowser() { Call("removeWebBrowser"); }
    void OpenAppStore(const std::string& url) { Call("openAppStore", url); }
    bool startBranding() { return Call<bool>("startBranding"); }
    bool launchSDKByURLScheme(const std::string& scheme) { return Call<bool>("launchSDKByURLScheme", scheme); }

    bool checkForInternetConnection() const { return Call<bool>("checkForInternetConnection"); }
    bool checkForInternetConnectionAndAlert(bool displayAlert) {
        return Call<bool>("checkForInternetConnectionAndAlert", displayAlert);
    }

    publisherRect createPromoButtonBounds(
        float widthPercentage, publisherAnchorLocation horizontal, publisherAnchorLocation vertical);
    void hidePromoButton() { Call("hidePromoButton"); }
    bool isShowingPromoButton() const { return Call<bool>("isShowingPromoButton"); }
    void showPromoButton(const publisherRect& bounds) { Call("showPromoButton", ToArray(bounds)); }
    void showPromoButton(const publisherRect& bounds, const std::string& gameLocation) {
        Call("showPromoButton", ToArray(bounds), gameLocation);
    }
    // Parts of the screen, from 0 to 1; throws std::invalid_argument for others.
    void showPromoButtonWithPercent(float x, float y, float width, float height, const std::string& gameLocation);
    void showPromoButtonWithPixels(int x, int y, int width, int height, const std::string& gameLocation) {
        showPromoButton({float(x), float(y), float(width), float(height)}, gameLocation);
    }

    using Handler = NotificationCenter::NotificationHandler;
    void addPolicyListener(const Object* listener, Handler willShowPolicies, Handler onPoliciesCompleted);
    void removePolicyListener(const Object* listener);
    bool didAcceptPolicyControl(const std::string& control) const {
        return Call<bool>("didAcceptPolicyControl", control);
    }
    void setLimitEventAndDataUsage(bool limit) { Call("setLimitEventAndDataUsage", limit); }

    [[noreturn]] void setParentViewController() { NotImplemented("setParentViewController"); }
    [[noreturn]] void isFirstTime() { NotImplemented("isFirstTime"); }
    [[noreturn]] void stopBranding() { NotImplemented("stopBranding"); }
    [[noreturn]] void addPauseResumeDelegate() { NotImplemented("addPauseResumeDelegate"); }
    [[noreturn]] void removePauseResumeDelegate() { NotImplemented("removePauseResumeDelegate"); }
    [[noreturn]] void isPaused() { NotImplemented("isPaused"); }
    [[noreturn]] void getDebugDictionary() { NotImplemented("getDebugDictionary"); }
    [[noreturn]] void setDebugDictionary() { NotImplemented("setDebugDictionary"); }

private:
    static std::vector<float> ToArray(const publisherRect& r) { return {r.x, r.y, r.w, r.h}; }
    Dependency<NotificationCenter> center{this};
};

}
