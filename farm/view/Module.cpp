#include "engine/anim/AnimatorController.h"
#include "farm/view/AnimalLevelProgressIndicator.h"
#include "farm/view/AnimatorUtilities.h"
#include "farm/view/FarmViewEventsController.h"
#include "farm/view/GrassGenerator.h"
#include "farm/view/Icons.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FarmViewModule(Injectables& module) {
    module.SceneSingleton<Farm::FarmViewEventsController, Farm::FarmViewEventQueue>();
    module.SingletonAsset<ResourceIcons>("Wishes/ResourceIcons", "farm/base_db");
    module.SceneSingletonAsset<AccessoryIcons>("Graphics/AccessoryIcons", "farm/base_db");
    module.SingletonAsset<AdditiveAnimationDB>("AdditiveAnimationDB", "farm/base_db");
    module.SceneObject<GrassGenerator>();
    module.Component<GrassGenerator, AdditiveAnimation, SleepAnimation, AdditiveAnimationsManager, AnimalPoseController,
        AnimalLevelProgressIndicator, Lodestar::AnimEventHelper, Lodestar::AnimEmbedObjectsHelper>();
    Engine::AddStateBehaviour<AnimParameterModifier>(module.world);
}

}
