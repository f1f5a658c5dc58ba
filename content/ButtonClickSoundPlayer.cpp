#include "content/ButtonClickSoundPlayer.h"
#include "content/AudioManager.h"
#include "framework/core/Core.h"

namespace Bramblewick::Audio {

void ButtonClickSoundPlayer::OnPointerUp(Engine::PointerEvent&) {
    if (auto* core = world().FindService<Core>(); core && core->IsCreated())
        core->DiContainer().Resolve<AudioManager>().PlaySound(soundKey);
}

}
