#include "engine/anim/AnimatorController.h"
#include "farm/objects/animals/AnimalGraphics.h"
#include "farm/objects/animals/AnimatorUtilities.h"
#include "farm/objects/animals/MaterialManager.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FarmAnimalsModule(Injectables& module) {
    module.SingletonAsset<AdditiveAnimationDB>("AdditiveAnimationDB", "farm/base_db");
    module.SceneSingletonAsset<Farm::Rendering::FarmRenderingSettings>("Rendering Settings");
    module.SceneSingleton<Farm::Rendering::MaterialManager, Farm::IAnimalRenderManager>();
    module.Component<Farm::MapObjects::Animals::AnimalGraphics, AdditiveAnimation, SleepAnimation,
        AdditiveAnimationsManager, AnimalPoseController, Lodestar::AnimEventHelper, Lodestar::AnimEmbedObjectsHelper>();
    Engine::AddStateBehaviour<AnimParameterModifier>(module.world);
}

}
