#pragma once
#include "services/sdk/EngineWrapperUtilities.h"

namespace PublisherSdk {

// What the library hears of the game: events, and placements, at which it may show something of its own.
class publisherGameReporting : public NativeArea {
public:
    publisherGameReporting() : NativeArea("publisherGameReportingEngineWrapper") {}

    // An event; its details are a JSON object. Whether the library has taken it.
    bool logCustomEventSerialized(const std::string& name, std::int64_t value, std::int64_t level,
        const std::string& details1, const std::string& details2, const std::string& details3,
        const OptionalText& additionalDetails) {
        return Call<bool>("logCustomEvent", name, value, level, details1, details2, details3, additionalDetails);
    }
    bool logCustomEvent(const std::string& name, std::int64_t value, std::int64_t level, const std::string& details1,
        const std::string& details2, const std::string& details3,
        const std::optional<EngineWrapperUtilities::Texts>& additionalDetails) {
        return logCustomEventSerialized(name, value, level, details1, details2, details3,
            EngineWrapperUtilities::ConvertDictionaryOfStringsToJsonString(additionalDetails));
    }
    // Values that have no key are left out.
    bool logCustomEvent(const std::string& name, std::int64_t value, std::int64_t level, const std::string& details1,
        const std::string& details2, const std::string& details3, const std::vector<std::string>& keys,
        std::vector<std::string> values) {
        values.resize(std::min(values.size(), keys.size()));
        return logCustomEvent(name, value, level, details1, details2, details3,
            EngineWrapperUtilities::GetDictionaryFromKeyValueArrays(keys, values));
    }

    void logCustomPlacement(const std::string& placement) { Call("logCustomPlacement", placement); }
    void preloadCustomPlacement(const std::string& placement) { Call("preloadCustomPlacement", placement); }

    void logMainMenuShown() { Call("logMainMenuShown"); }
    void logRateMenuCanceled() { Call("logRateMenuCanceled"); }
    void logOptionsShown() { Call("logOptionsShown"); }
    void logPurchaseMainMenuShown() { Call("logPurchaseMainMenuShown"); }
    void logPurchaseMainMenuClosed() { Call("logPurchaseMainMenuClosed"); }
    void logPurchasePayWallShown(const std::string& paywall) { Call("logPurchasePayWallShown", paywall); }
    void logPurchasePayWallClosed(const std::string& paywall) { Call("logPurchasePayWallClosed", paywall); }
    void logIAPbuttontapped(std::int32_t button) { Call("logIAPbuttontapped", button); }
    void logLevelStart(const std::string& level) { Call("logLevelStart", level); }
    void logLevelFinished(const std::string& level) { Call("logLevelFinished", level); }
    void logMiniGameStart(const std::string& game) { Call("logMiniGameStart", game); }
    void logMiniGameSkipped(const std::string& game) { Call("logMiniGameSkipped", game); }
    void logMiniGameFinished(const std::string& game) { Call("logMiniGameFinished", game); }
    void logAchievementEarned(const std::string& achievement) { Call("logAchievementEarned", achievement); }
    void logGameHintRequested() { Call("logGameHintRequested"); }
    void logGameCompleted() { Call("logGameCompleted"); }
    void logInstallTrackingCustomEvent(const std::string& name) { Call("logInstallTrackingCustomEvent", name); }
    void setPlayerSpend(float spend) { Call("setPlayerSpend", spend); }
    void setLastLevelPlayed(const std::string& level) { Call("setLastLevelPlayed", level); }
    void logRewardedVideoSeenWithProvider(const std::string& provider) {
        Call("logRewardedVideoSeenWithProvider", provider);
    }
    void logRewardedVideoSeenWithProviderVideoLocation(const std::string& provider, const std::string& location) {
        Call("logRewardedVideoSeenWithProvider", provider, location);
    }
    void setCustomData(const std::map<std::int64_t, std::string>& data) {
        std::vector<std::int64_t> keys;
        std::vector<std::string> values;
        for (auto& [key, value] : data) {
            keys.push_back(key);
            values.push_back(value);
        }
        Call("setCustomData", keys, values);
    }

    [[noreturn]] void logRateMainMenuCanceled() { NotImplemented("logRateMainMenuCanceled"); }
    [[noreturn]] void logGuideBookRequested() { NotImplemented("logGuideBookRequested"); }
    [[noreturn]] void logContentGateShown() { NotImplemented("logContentGateShown"); }
    [[noreturn]] void logCustomEventImmediately() { NotImplemented("logCustomEventImmediately"); }
    [[noreturn]] void logSurveyEvent() { NotImplemented("logSurveyEvent"); }
    [[noreturn]] void dismissVisiblePlacement() { NotImplemented("dismissVisiblePlacement"); }
    [[noreturn]] void setSuppressPlacement(bool) { NotImplemented("setSuppressPlacement"); }
    [[noreturn]] void getCustomData() { NotImplemented("getCustomData"); }
};

class publisherReporting : public NativeArea {
public:
    publisherReporting() : NativeArea("publisherReportingEngineWrapper") {}
    OptionalText getSocialId() const { return Call<OptionalText>("getSocialId"); }
    [[noreturn]] void logEvent(const std::string&) { NotImplemented("logEvent"); }
    [[noreturn]] void logEventWithParameters(const std::string&) { NotImplemented("logEventWithParameters"); }
    [[noreturn]] void logSingleFireEvent(const std::string&) { NotImplemented("logSingleFireEvent"); }
};

}
