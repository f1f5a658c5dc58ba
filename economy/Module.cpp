#include "economy/ConflictController.h"
#include "economy/DailyBonusCalendarWindow.h"
#include "economy/DailyBonusController.h"
#include "economy/DailyBonusSettings.h"
#include "economy/ResourceInventoryController.h"
#include "economy/SagaController.h"
#include "economy/SimpleMatch3Button.h"
#include "economy/SocialButtons.h"
#include "economy/SocialController.h"
#include "economy/UserController.h"
#include "economy/UserSettings.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void EconomyModule(Injectables& module) {
    module.Singleton<Saga::SagaController, SagaInfo, SagaModificator, SagaLevelEditorLoader, SagaMigrationInfo>();
    module.SingletonAsset<User::UserSettingsContainer>("UserSettingsContainer");
    module.SingletonAsset<User::AvatarDataContainer>("AvatarDataContainer");
    module.Singleton<UserController, UserController, Wallet>();
    module.Singleton<ResourceInventoryController>();
    module.Component<SimpleMatch3Button>();
    module.Singleton<SocialController>();
    module.Component<FacebookLoginButton, FacebookProfileButton, FacebookStartProfileButton>();
    module.Singleton<Conflict::ConflictController>();
    using namespace Farm::DailyBonus;
    module.SingletonAsset<DailyBonusSettings>("GameDesign/DailyBonusSettings", "farm/base_db");
    module.SingletonAsset<CalendarGraphicsSettings>("CalendarGraphicsSettings", "interface/base");
    module.Singleton<DailyBonusController, DailyBonusController, DailyBonusCalendar>();
    module.Component<DailyBonusCalendarWindow, DailyBonusCalendarItem>();
}

}
