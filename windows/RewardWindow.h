#pragma once
#include "engine/anim/Animator.h"
#include "engine/render/Particles.h"
#include "ui/rewards/RewardWindowData.h"
#include "ui/WindowBehaviour.h"

namespace Bramblewick {

// A present to open. Its animator stands beside it and has the states GiftBox and GiftBoxAppear: when that one has
// played through, the window closes.
class RewardWindow : public WindowBehaviour, public Engine::StateReporter::IStateFinishedHandler {
public:
    using Data = RewardWindowData;
    void Initialize(const std::any& data) override;
    void Show() override;
    void OnStateFinished(int nameHash) override;
    COMPONENT(RewardWindow, WindowBehaviour, Engine::StateReporter::IStateFinishedHandler)
    REFLECT(claimButton, ps)
protected:
    void OnAwake() override;

private:
    void Claim();

    Engine::Self<Engine::Animator> giftAnimator{this};
    Engine::Link<Engine::Button> claimButton{this};
    Engine::Link<Engine::ParticleSystem> ps{this};
    Data info;
};

}
