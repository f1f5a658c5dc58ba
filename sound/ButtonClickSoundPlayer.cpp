#include "sound/ButtonClickSoundPlayer.h"
#include "framework/core/Core.h"
#include "sound/AudioManager.h"

namespace Bramblewick::Audio {

void ButtonClickSoundPlayer::OnPointerUp(Engine::PointerEvent&) {
    if (auto* core = world().FindService<Core>(); core && core->IsCreated())
        core->DiContainer().Resolve<AudioManager>().PlaySound(soundKey);
}

}
