#pragma once
#include "services/sdk/NativeArea.h"

// The library's small areas: settings from afar, the device, ratings, and what it has only on other devices.
namespace PublisherSdk {

class publisherSettings : public NativeArea {  // each answers with the default when nothing is set
public:
    publisherSettings() : NativeArea("publisherSettingsEngineWrapper") {}
    bool getBoolean(const std::string& key, bool withDefault) const {
        return Call<bool>("getBoolean", key, withDefault);
    }
    std::int32_t getInteger(const std::string& key, std::int32_t withDefault) const {
        return Call<std::int32_t>("getInteger", key, withDefault);
    }
    std::int64_t getLong(const std::string& key, std::int64_t withDefault) const {
        return Call<std::int64_t>("getLong", key, withDefault);
    }
    double getDouble(const std::string& key, double withDefault) const {
        return Call<double>("getDouble", key, withDefault);
    }
    OptionalText getString(const std::string& key, const OptionalText& withDefault) const {
        return Call<OptionalText>("getString", key, withDefault);
    }
};

class publisherUtils : public NativeArea {
public:
    publisherUtils() : NativeArea("publisherUtilsEngineWrapper") {}
    OptionalText publisherUDID() const { return Call<OptionalText>("publisherUDID"); }  // of this device
    [[noreturn]] void publisherIDFV() const { NotImplemented("publisherIDFV"); }
};

class publisherDiskUtils : public NativeArea {
public:
    publisherDiskUtils() : NativeArea("publisherDiskUtilsEngineWrapper") {}
    std::int64_t availableDiskSpace() const { return Call<std::int64_t>("availableDiskSpace"); }
};

class publisherAgeGate : public NativeArea {
public:
    publisherAgeGate() : NativeArea("publisherAgeGateEngineWrapper") {}
    void ageRequirementHasBeenMet(bool met) { Call("ageRequirementHasBeenMet", met); }
};

class publisherRating : public NativeArea {
public:
    publisherRating() : NativeArea("publisherRatingEngineWrapper") {}
    bool canShowMainMenuRateButton() const { return Call<bool>("canShowMainMenuRateButton"); }
    void mainMenuGiveFeedback() { Call("mainMenuGiveFeedback"); }
    void mainMenuRateApp() { Call("mainMenuRateApp"); }
    void userDidSignificantEvent() { Call("userDidSignificantEvent"); }
    void enableRatingsPrompt() { Call("enableRatingsPrompt"); }
    void disableRatingsPrompt() { Call("disableRatingsPrompt"); }
};

// The library's own reminders. The game's go through services/Notifications.h.
class publisherLocalNotificationManager : public NativeArea {
public:
    publisherLocalNotificationManager() : NativeArea("publisherLocalNotificationManagerEngineWrapper") {}
    // When: milliseconds since 1970. The answer is the reminder's id, with which it can be replaced or
    // cancelled.
    std::int64_t scheduleNotification(const std::string& title, const std::string& content, std::int32_t iconResourceId,
        std::int64_t replaceNotificationId, std::int64_t when, bool autoDismiss) {
        return Call<std::int64_t>(
            "scheduleNotification", title, content, iconResourceId, replaceNotificationId, when, autoDismiss);
    }
    std::int64_t scheduleNotification(const std::string& title, const std::string& content, std::int32_t iconResourceId,
        std::int64_t when, bool autoDismiss) {
        return Call<std::int64_t>("scheduleNotification", title, content, iconResourceId, when, autoDismiss);
    }
    void cancelNotification(std::int64_t id) { Call("cancelNotification", id); }
};

}
