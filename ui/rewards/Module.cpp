#include "framework/core/Injectables.h"
#include "ui/rewards/FlyingInterfaceItemObject.h"
#include "ui/rewards/GiftBehavior.h"
#include "ui/rewards/ObjectRewardProvider.h"
#include "ui/rewards/ResourcesIconsOverlay.h"
#include "ui/rewards/RewardIconBehaviour.h"
#include "ui/rewards/RewardItemObject.h"
#include "ui/rewards/ScreenSpaceTrailController.h"

namespace Bramblewick {

void UiRewardsModule(Injectables& module) {
    module.SingletonAsset<ItemGraphicsSettings>("Graphics/ItemGraphics", "farm/base_db");
    module.Singleton<ObjectRewardProvider, IObjectRewardProvider>();
    module.SceneObject<ResourcesIconsOverlay>();
    module.SceneObject<ScreenSpaceTrailController, TrailController>();

    module.Component<FlyingInterfaceItemObject, SettingsFlyByBezier, RewardItemObject, GiftBehavior>();
    module.Component<ResourcesIconsOverlay, RewardIconBehaviour, ScreenSpaceTrailController>();
}

}
