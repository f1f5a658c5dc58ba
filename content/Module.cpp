#include "content/Module.h"
#include "content/AnimalLevelProgressIndicator.h"
#include "content/AnimatorUtilities.h"
#include "content/AssetBundleLoader.h"
#include "content/AssetBundleManager.h"
#include "content/AudioManagerImplementation.h"
#include "content/ButtonClickSoundPlayer.h"
#include "content/CameraEffects.h"
#include "content/CanvasGroupHandler.h"
#include "content/CustomUIFlashlight.h"
#include "content/EffectPlayers.h"
#include "content/FeatureManager.h"
#include "content/GrassGenerator.h"
#include "content/Icons.h"
#include "content/Loader.h"
#include "content/Markers.h"
#include "content/ResourceView.h"
#include "content/SpriteMasks.h"
#include "content/SpriteReferenceLoader.h"
#include "content/StateEvents.h"
#include "content/StringsController.h"
#include "content/TextInitializer.h"
#include "content/ViewHelpers.h"
#include "content/WorldSpaceFX.h"
#include "engine/anim/AnimatorController.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

namespace {
// Services of the world that outlive the core, for Dependency fields.
template <class T> struct OfWorld : EngineDI::AbstractProvider<T> {
    T* CreateObject(EngineDI::Container& container) override { return &T::Of(container.world()); }
};
}

void ContentModule(Injectables& module) {
    module.Provider<OfWorld<AssetBundleManager>, AssetBundleManager>();
    module.Provider<OfWorld<Strings>, Strings>();
    module.Singleton<StringsController>();
    module.SingletonAsset<Audio::AudioSettings>("AudioSettings", "farm/base_db");
    module.PerResolution<Audio::AudioLoader>();
    module.Singleton<Audio::AudioManagerImplementation, AudioManager, SceneLoading::Sounds>();
    module.SingletonAsset<Features::FeatureSettings>("FeatureSettings", "common/base_db");
    module.Singleton<FeatureManager>();
    module.SingletonAsset<ResourceIcons>("Wishes/ResourceIcons", "farm/base_db");
    module.SceneSingletonAsset<AccessoryIcons>("Graphics/AccessoryIcons", "farm/base_db");
    module.SingletonAsset<ParticlesDB>("ParticlesDB", "farm/base_db");
    module.SingletonAsset<AdditiveAnimationDB>("AdditiveAnimationDB", "farm/base_db");
    module.Singleton<SpriteMaskMaterialsCache>();
    module.SceneObject<ScreenSpaceFXController>();
    module.SceneObject<ShadowCamera>();
    module.SceneObject<GrassGenerator>();

    module.Component<Lodestar::AssetBundleLoader, Lodestar::AnimEventHelper, Lodestar::AnimEmbedObjectsHelper>();
    module.Component<AssetBundles::Loader, TextInitializer, StringIdTextComponent, CanvasGroupHandler,
        Audio::ButtonClickSoundPlayer>();
    module.Component<StateReporterEventBroadcaster, StateReporterEventNotifier, AdditiveAnimation, SleepAnimation,
        AdditiveAnimationsManager, AnimalPoseController, AnimalLevelProgressIndicator>();
    module.Component<WorldSpaceFX, AnimationEventParticlePlayer, ManualParticleEmitter, FxBackMatch3, FxPlayStart,
        ScreenSpaceFXController, DestroyAfterDelay, AnimationObjectCreator, ResourceView, CoinInputHandler>();
    module.Component<ShadowCamera, OutlineCamera, OutlinePostEffect, OutlinedObject, DarkeningPostEffect>();
    module.Component<SpriteMask, MaskedSprite, SpriteReferenceLoader, RectTransformCameraCull, RendererMaterialHandler,
        LookAtCamera, YLockedSprite, FPSCounter, GrassGenerator, CustomUIFlashlight>();
    module.Component<DropZone, ExplodeColorBottle, RichTextAlpha, ScreenSpaceIndicators, UpgradableBuildingView,
        AssetBundleManagerBehaviour>();
    Engine::AddStateBehaviour<AnimParameterModifier>(module.world);
}

}
