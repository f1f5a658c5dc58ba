#pragma once
#include "engine/anim/Animator.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {
namespace Audio {
class AudioManager;
}

namespace PiggyBank {

// At the end of a won level: its diamonds drop into the piggy bank. It is gone when the animation is.
class PiggyBankMatchPanel : public BaseBehaviour {
public:
    void Show(int previous, int current, int max, std::function<void()> onAnimationEnd);
    COMPONENT(PiggyBankMatchPanel, BaseBehaviour)
    REFLECT(coinPopupText, coinGainText)

private:
    Engine::Routine Play(bool wasFull, std::function<void()> onAnimationEnd);

    Engine::Self<Engine::Animator> animator{this};
    Engine::Dependency<Audio::AudioManager> audioManager{this};
    Engine::Link<Engine::Text> coinPopupText{this}, coinGainText{this};  // what is in it; what comes
};

}
}
