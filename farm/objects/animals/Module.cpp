#include "engine/anim/AnimatorController.h"
#include "farm/objects/animals/AnimatorUtilities.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FarmAnimalsModule(Injectables& module) {
    module.SingletonAsset<AdditiveAnimationDB>("AdditiveAnimationDB", "farm/base_db");
    module.Component<AdditiveAnimation, SleepAnimation, AdditiveAnimationsManager, AnimalPoseController,
        Lodestar::AnimEventHelper, Lodestar::AnimEmbedObjectsHelper>();
    Engine::AddStateBehaviour<AnimParameterModifier>(module.world);
}

}
