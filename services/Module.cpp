#include "services/Module.h"
#include "services/ActivityController.h"
#include "services/AnalyticsIntegrator.h"
#include "services/AndroidNotificationController.h"
#include "services/AuthorizationController.h"
#include "services/ButtonBackController.h"
#include "services/CrashLogComponent.h"
#include "services/DebugStorageController.h"
#include "services/EventReporterImplementation.h"
#include "services/FeatureManager.h"
#include "services/MigrationController.h"
#include "services/NetworkConnection.h"
#include "services/RewardProvider.h"
#include "services/SessionTimeController.h"
#include "services/SystemNotifications.h"

namespace Bramblewick {

void ServicesModule(Injectables& module) {
    module.SingletonAsset<MigrationsSettings, MigrationInfo>("Migrations");
    module.Singleton<MigrationController, Lodestar::Migrations, MigrationEvents>();
    module.Singleton<AuthorizationController>();
    module.Singleton<NetworkConnection, NetworkConnection, ConnectionState>();
    module.Singleton<EventReporterImplementation, EventReporter>();
    module.Singleton<CrashLogComponent, LogSender>();
    module.Singleton<ActivityController>();
    module.Singleton<SessionTimeController>();
    module.Singleton<DebugStorageController>();
    module.Singleton<ButtonBackController>();
    module.SingletonAsset<Features::FeatureSettings>("FeatureSettings", "common/base_db");
    module.Singleton<FeatureManager>();
    module.Singleton<AnalyticsIntegrator, Analytics, PlacementIntegrator, AnalyticsSources>();
    module.Singleton<RewardProvider, IRewardProvider>();
    module.Singleton<SystemNotifications>();
    module.Singleton<AndroidNotificationController, RegisterNotificationService, NotificationCheatService>();
}

}
