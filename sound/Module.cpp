#include "framework/core/Injectables.h"
#include "sound/AudioManagerImplementation.h"
#include "sound/ButtonClickSoundPlayer.h"

namespace Bramblewick {

void SoundModule(Injectables& module) {
    module.SingletonAsset<Audio::AudioSettings>("AudioSettings", "farm/base_db");
    module.PerResolution<Audio::AudioLoader>();
    module.Singleton<Audio::AudioManagerImplementation, AudioManager, SceneLoading::Sounds>();
    module.Component<Audio::ButtonClickSoundPlayer>();
}

}
