#pragma once
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/render/Particles.h"
#include "framework/core/Reference.h"
#include "ui/rewards/FlyingInterfaceItemObject.h"
#include "ui/rewards/IObjectRewardProvider.h"
#include "ui/WindowBehaviour.h"

namespace Bramblewick {
struct Wallet;
namespace Inventories {
class ResourceInventoryController;
}

// Balloons, confetti, and what was won, which flies to its counters with a tap. It is credited already: the counters
// show the balance from before until it arrives. "RewardStart" of the animator beside it comes first.
class Match3ShowRewardsWindow : public WindowBehaviour, public Engine::StateReporter::IStateExitHandler {
public:
    struct Data {
        int CoinsCount = 0, StarsCount = 0;
    };
    void Initialize(const std::any& data) override;
    void Show() override;
    void OnStateExited(int nameHash) override;
    std::any ExampleData() const override { return Data{.CoinsCount = 50, .StarsCount = 1}; }
    COMPONENT(Match3ShowRewardsWindow, WindowBehaviour, Engine::StateReporter::IStateExitHandler)
    REFLECT(totalRewardText, button, balloons, rotationAngle, minRotationTime, maxRotationTime, confettiEmitters,
        countCoins, countStars, flyingCoinObject, flyingStarObject)
private:
    void WaveBalloons();
    void Fly();

    Engine::Self<Engine::Animator> animator{this};
    Engine::Link<Engine::Text> totalRewardText{this}, countCoins{this}, countStars{this};
    Engine::Link<Engine::Button> button{this};
    std::vector<Engine::Link<Engine::SceneObject>> balloons;
    float rotationAngle = 6, minRotationTime = 1.2f, maxRotationTime = 2;  // degrees to either side; seconds
    std::vector<Engine::Link<Engine::ParticleSystem>> confettiEmitters;
    Engine::Link<FlyingInterfaceItemObject> flyingCoinObject{this}, flyingStarObject{this};
    std::vector<Engine::Tween> balloonTweeners;
    Data info;
    Engine::Dependency<Wallet> wallet{this};
    Engine::Dependency<Inventories::ResourceInventoryController> goods{this};
    Engine::Dependency<IObjectRewardProvider> flights{this};
};

}
