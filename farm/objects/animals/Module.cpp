#include "engine/anim/AnimatorController.h"
#include "farm/objects/animals/AnimalAnimator.h"
#include "farm/objects/animals/AnimalAnimatorHandler.h"
#include "farm/objects/animals/AnimalDialog.h"
#include "farm/objects/animals/AnimalGraphics.h"
#include "farm/objects/animals/AnimalIndicator.h"
#include "farm/objects/animals/AnimalNameBanner.h"
#include "farm/objects/animals/AnimatorUtilities.h"
#include "farm/objects/animals/AudioVolumeHandler.h"
#include "farm/objects/animals/DogAnimalView.h"
#include "farm/objects/animals/DogDialogs.h"
#include "farm/objects/animals/FarmAnimalView.h"
#include "farm/objects/animals/FarmSoundHandler.h"
#include "farm/objects/animals/MaterialManager.h"
#include "farm/objects/animals/PathMover.h"
#include "farm/objects/animals/PhrasesController.h"
#include "farm/objects/animals/SceneCharacterBubbles.h"
#include "farm/objects/animals/SteeringMover.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FarmAnimalsModule(Injectables& module) {
    module.SingletonAsset<AdditiveAnimationDB>("AdditiveAnimationDB", "farm/base_db");
    module.SceneSingletonAsset<Farm::Rendering::FarmRenderingSettings>("Rendering Settings");
    module.SceneSingleton<Farm::Rendering::MaterialManager, Farm::IAnimalRenderManager>();
    module.Component<Farm::MapObjects::Animals::AnimalGraphics, AdditiveAnimation, SleepAnimation,
        AdditiveAnimationsManager, AnimalPoseController, Lodestar::AnimEventHelper, Lodestar::AnimEmbedObjectsHelper>();
    module.SingletonAsset<Farm::Settings::FarmAnimalSoundSettings>("FarmAnimalSoundSettings", "farm/base_db");
    module.SceneSingleton<Farm::FarmSoundHandler, Farm::MapObjects::Animals::AnimalSounds>();
    module.Component<Farm::AudioVolumeHandler>();
    module.SingletonAsset<Farm::Settings::AnimalPhrases>("GameDesign/AnimalPhrases", "farm/base_db");
    module.Singleton<Farm::PhrasesController>();
    module.SingletonAsset<Farm::Animals::AnimalAnimatorBehavioursDB>("GameDesign/AnimalBehaviours", "farm/base_db");
    module.Component<Farm::MapObjects::Animals::FarmAnimalView, Farm::MapObjects::Animals::DogAnimalView,
        Farm::Animals::AnimalAnimator, Farm::Pathfinding::PathMover, Farm::Pathfinding::FarmPathFollower>();
    module.Component<Farm::Animals::AnimalAnimatorHandler, Farm::Animals::PigAnimatorHandler,
        Farm::Pathfinding::SteeringMover>();
    module.Component<Farm::MapObjects::Animals::AnimalNameBanner, Farm::UI::AnimalIndicator, Farm::UI::AnimalDialog,
        Farm::UI::Dog::DogDialogController, Farm::UI::SceneCharacterBubbleBehaviour, Farm::UI::BubbleBehaviour,
        Farm::UI::IconBehaviour>();
    Engine::AddStateBehaviour<AnimParameterModifier>(module.world);
}

}
