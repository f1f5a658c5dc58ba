#pragma once
#include "services/sdk/NativeArea.h"

// What the library offers on other devices only. Here each call fails at once, so that nobody waits for an
// answer.
namespace PublisherSdk {

#define OTHER_DEVICES_ONLY(operation)                                                                                  \
    [[noreturn]] void operation() const { NotImplemented(#operation); }

struct publisherPushNotificationManager : NativeArea {
    publisherPushNotificationManager() : NativeArea("publisherPushNotificationManager") {}
    OTHER_DEVICES_ONLY(registerForPushNotifications)
    OTHER_DEVICES_ONLY(setIconBadgeNumber)
};

struct publisherLegacyDeviceManager : NativeArea {
    publisherLegacyDeviceManager() : NativeArea("publisherLegacyDeviceManager") {}
    OTHER_DEVICES_ONLY(checkForDeviceGeneration)
    OTHER_DEVICES_ONLY(checkForDeviceGenerationDisplayAlert)
    OTHER_DEVICES_ONLY(commonDeviceNameForIdentifier)
};

struct publisherAppManager : NativeArea {
    publisherAppManager() : NativeArea("publisherAppManager") {}
    OTHER_DEVICES_ONLY(launchApp)
    OTHER_DEVICES_ONLY(launchAppWithParams)
    OTHER_DEVICES_ONLY(isAppInstalled)
    OTHER_DEVICES_ONLY(isPublisherAppInstalled)
    OTHER_DEVICES_ONLY(launchOrInstallPublisherApp)
    OTHER_DEVICES_ONLY(launchPublisherAppGuideBookWithWrappingID)
    OTHER_DEVICES_ONLY(launchPublisherAppGuideBookWithWrappingIDChapterIndexPageIndex)
    OTHER_DEVICES_ONLY(openReferralURL)
    OTHER_DEVICES_ONLY(launchPublisherAppWithForum)
    OTHER_DEVICES_ONLY(launchStoreWithApp)
    OTHER_DEVICES_ONLY(launchStoreWithPublisherApp)
    OTHER_DEVICES_ONLY(cancelCurrentReferral)
};

struct publisherAlertUtils : NativeArea {
    publisherAlertUtils() : NativeArea("publisherAlertUtils") {}
    OTHER_DEVICES_ONLY(showGenericErrorAlert)
    OTHER_DEVICES_ONLY(showCustomAlert)
    OTHER_DEVICES_ONLY(showWithFixedSizeText)
    OTHER_DEVICES_ONLY(fixFontSize)
};

#undef OTHER_DEVICES_ONLY

}
