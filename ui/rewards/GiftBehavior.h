#pragma once
#include "engine/anim/Animator.h"
#include "engine/render/Particles.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Callback.h"

namespace Bramblewick {

// A present that opens: its animator stands beside it and reports the end of its state Open.
class GiftBehavior : public BaseBehaviour, public Engine::StateReporter::IStateFinishedHandler {
public:
    void Open(Callback<> onOpened);
    void OnStateFinished(int nameHash) override;
    COMPONENT(GiftBehavior, BaseBehaviour, Engine::StateReporter::IStateFinishedHandler)
    REFLECT(particles)
private:
    Engine::Self<Engine::Animator> giftAnimator{this};
    Engine::Link<Engine::ParticleSystem> particles{this};
    Callback<> opened;
};

}
