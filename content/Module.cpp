#include "content/Module.h"
#include "content/AssetBundleLoader.h"
#include "content/AssetBundleManager.h"
#include "content/AudioManagerImplementation.h"
#include "content/ButtonClickSoundPlayer.h"
#include "content/CanvasGroupHandler.h"
#include "content/Loader.h"
#include "content/StringsController.h"
#include "content/TextInitializer.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

namespace {
// Services of the world that outlive the core, for Dependency fields.
template<class T> struct OfWorld : EngineDI::AbstractProvider<T> {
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

    module.Component<Lodestar::AssetBundleLoader>();
    module.Component<AssetBundles::Loader, TextInitializer, StringIdTextComponent, CanvasGroupHandler, Audio::ButtonClickSoundPlayer>();
}

}
