#include "engine/anim/AnimatorController.h"
#include "farm/view/AnimalLevelProgressIndicator.h"
#include "farm/view/AnimatorUtilities.h"
#include "farm/view/FarmPanel.h"
#include "farm/view/FarmView.h"
#include "farm/view/FarmViewEventsController.h"
#include "farm/view/GrassGenerator.h"
#include "farm/view/Icons.h"
#include "farm/view/PlayMatch3Button.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FarmViewModule(Injectables& module) {
    module.SceneSingleton<Farm::FarmViewEventsController, Farm::FarmViewEventQueue>();
    module.SingletonAsset<ResourceIcons>("Wishes/ResourceIcons", "farm/base_db");
    module.SceneSingletonAsset<AccessoryIcons>("Graphics/AccessoryIcons", "farm/base_db");
    module.SingletonAsset<AdditiveAnimationDB>("AdditiveAnimationDB", "farm/base_db");
    module.SceneObject<GrassGenerator>();
    module.SceneObject<Farm::FarmView>();
    module.SceneObject<Farm::UI::FarmPanel>();
    module.Component<Farm::FarmView, Farm::UI::FarmPanel, Farm::UI::PlayMatch3Button>();
    module.Component<GrassGenerator, AdditiveAnimation, SleepAnimation, AdditiveAnimationsManager, AnimalPoseController,
        AnimalLevelProgressIndicator, Lodestar::AnimEventHelper, Lodestar::AnimEmbedObjectsHelper>();
    Engine::AddStateBehaviour<AnimParameterModifier>(module.world);
}

}
