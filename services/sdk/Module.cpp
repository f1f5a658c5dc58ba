#include "framework/core/Injectables.h"
#include "services/sdk/LocalDevice.h"
#include "services/sdk/LocalPages.h"
#include "services/sdk/LocalReports.h"
#include "services/sdk/LocalShop.h"
#include "services/sdk/LocalSocial.h"
#include "services/sdk/publisherOtherDevices.h"
#include "services/sdk/publisherPurchase.h"
#include "services/sdk/PublisherSdkController.h"
#include "services/sdk/publisherServices.h"
#include "services/sdk/SocialBridge.h"

namespace Bramblewick {

using namespace PublisherSdk;

void SdkModule(Injectables& module) {
    module.Singleton<LocalSdk, LocalSdk, NativeBridge>();
    module.Singleton<LocalPages>();
    module.Singleton<LocalDevice>();
    module.Singleton<LocalShop>();
    module.Singleton<LocalReports>();
    module.Singleton<LocalSocial>();

    module.Singleton<NotificationCenter>();
    module.Singleton<NotificationQueueRunner>();
    module.Singleton<EngineMessageQueueRunner>();
    module.Singleton<publisherManager>();
    module.Singleton<publisherPurchase>();
    module.Singleton<publisherPurchaseAndroid>();
    module.Singleton<publisherGameReporting>();
    module.Singleton<publisherReporting>();
    module.Singleton<publisherSocial>();
    module.Singleton<publisherSettings>();
    module.Singleton<publisherUtils>();
    module.Singleton<publisherDiskUtils>();
    module.Singleton<publisherAgeGate>();
    module.Singleton<publisherRating>();
    module.Singleton<publisherLocalNotificationManager>();
    module.Singleton<publisherPushNotificationManager>();
    module.Singleton<publisherLegacyDeviceManager>();
    module.Singleton<publisherAppManager>();
    module.Singleton<publisherAlertUtils>();

    module.SingletonAsset<Publisher::PublisherSettings>("Publisher");
    module.Singleton<Publisher::PublisherSdkController, GameReporter, PublisherGeneral>();
    module.Singleton<SocialBridge>();
}

}
