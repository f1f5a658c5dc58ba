#include "economy/ResourceInventoryController.h"
#include "economy/SagaController.h"
#include "economy/SimpleMatch3Button.h"
#include "economy/UserController.h"
#include "economy/UserSettings.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void EconomyModule(Injectables& module) {
    module.Singleton<Saga::SagaController, SagaInfo, SagaModificator>();
    module.SingletonAsset<User::UserSettingsContainer>("UserSettingsContainer");
    module.SingletonAsset<User::AvatarDataContainer>("AvatarDataContainer");
    module.Singleton<UserController, UserController, Wallet, GameStart::Player>();
    module.Singleton<ResourceInventoryController>();
    module.Component<SimpleMatch3Button>();
}

}
