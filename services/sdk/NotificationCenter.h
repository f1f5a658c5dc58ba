#pragma once
#include "services/sdk/NativeArea.h"
#include <map>

namespace PublisherSdk {

// The names of the library's messages that the game or its tools know.
namespace publisherCommon {

inline constexpr const char* NOTIFICATION_PURCHASE_PRODUCTINFORMATION = "NOTIFICATION_PURCHASE_PRODUCTINFORMATION";
inline constexpr const char* NOTIFICATION_PURCHASE_SUCCEEDED = "NOTIFICATION_PURCHASE_SUCCEEDED";
inline constexpr const char* NOTIFICATION_PURCHASE_SUCCEEDED_WITH_RECEIPT =
    "NOTIFICATION_PURCHASE_SUCCEEDED_WITH_RECEIPT";
inline constexpr const char* NOTIFICATION_PURCHASE_FAILED = "NOTIFICATION_PURCHASE_FAILED";
inline constexpr const char* NOTIFICATION_PURCHASE_CANCELLED = "NOTIFICATION_PURCHASE_CANCELLED";
inline constexpr const char* NOTIFICATION_PURCHASE_ASKUSER = "NOTIFICATION_PURCHASE_ASKUSER";
inline constexpr const char* NOTIFICATION_PURCHASE_CONSUMPTION_SUCCEEDED =
    "NOTIFICATION_PURCHASE_CONSUMPTION_SUCCEEDED";
inline constexpr const char* NOTIFICATION_PURCHASE_CONSUMPTION_FAILED = "NOTIFICATION_PURCHASE_CONSUMPTION_FAILED";
inline constexpr const char* NOTIFICATION_RESTORE_SUCCEEDED = "NOTIFICATION_RESTORE_SUCCEEDED";
inline constexpr const char* NOTIFICATION_RESTORE_FAILED = "NOTIFICATION_RESTORE_FAILED";
inline constexpr const char* NOTIFICATION_RESTORE_COMPLETED = "NOTIFICATION_RESTORE_COMPLETED";
inline constexpr const char* NOTIFICATION_BILLING_INITIALIZE_SUCCEEDED = "NOTIFICATION_BILLING_INITIALIZE_SUCCEEDED";
inline constexpr const char* NOTIFICATION_BILLING_INITIALIZE_FAILED = "NOTIFICATION_BILLING_INITIALIZE_FAILED";
inline constexpr const char* PUBLISHER_POLICY_LISTENER_WILLSHOWPOLICIES = "PUBLISHER_POLICY_LISTENER_WILLSHOWPOLICIES";
inline constexpr const char* PUBLISHER_POLICY_LISTENER_ONPOLICIESCOMPLETED =
    "PUBLISHER_POLICY_LISTENER_ONPOLICIESCOMPLETED";
inline constexpr const char* PUBLISHER_SOCIAL_SHARE_SUCCEEDED = "PUBLISHER_SOCIAL_SHARE_SUCCEEDED";
inline constexpr const char* PUBLISHER_SOCIAL_SHARE_FAILED = "PUBLISHER_SOCIAL_SHARE_FAILED";  // or the player didn't

}

// Hands the library's messages to whoever observes their name. The library sends only names that somebody
// observes.
//     center->AddObserver(this, NOTIFICATION_PURCHASE_FAILED, [this](const std::string& id) { Fail(id); });
class NotificationCenter : public NativeArea {
public:
    using NotificationHandler = std::function<void(const std::string& arg)>;

    NotificationCenter() : NativeArea("notifications.NotificationCenterEngineWrapper") {}

    // An observer has one handler for each name; a second one is not added.
    void AddObserver(const Object* observer, const std::string& notificationName, NotificationHandler handler);
    void RemoveObserver(const Object* observer, const std::string& notificationName);
    bool HandlerSetHasObserver(const Object* observer, const std::string& notificationName) const;

    // {"name":"…", "arg":"…" or an object}. Throws JsonError or std::invalid_argument when it can't be read;
    // what a handler throws is logged, and the next one runs.
    void RaiseNativeMessageToHandlerSet(const std::string& message);

private:
    struct Handler {
        Life observer;
        NotificationHandler call;
    };
    std::map<std::string, std::vector<Handler>> handlerSetPerNotification;
};

}
