#pragma once
#include "engine/input/Pointer.h"
#include "engine/render/Particles.h"
#include "farm/world/FarmHandlers.h"
#include "framework/core/BaseBehaviour.h"
#include "ui/elements/StateEvents.h"

namespace Bramblewick {
class UiManager;
}

// What reacts to the player and to the farm's growth, and isn't saved with it.
namespace Bramblewick::Farm::MapObjects::Decorations {

namespace Butterflies {

class Butterfly : public BaseBehaviour {
public:
    void Show() { particle->Play(); }
    void Hide() { particle->Stop(); }
    COMPONENT(Butterfly, BaseBehaviour)
private:
    Engine::Child<Engine::ParticleSystem> particle{this};
};

// Has a butterfly once its land is open.
class ButterflySpot : public BaseBehaviour {
public:
    void UpdateButterfly();
    void SubscribeToEvents() override;
    void UnsubscribeFromEvents() override;
    COMPONENT(ButterflySpot, BaseBehaviour)
    REFLECT(area)
protected:
    void OnStart() override { UpdateButterfly(); }

private:
    std::string area;
    Dependency<FarmControllerAreaHandler> areas{this, "MyFarm"};
    Dependency<MyFarmLoader> loader{this, "MyFarm"};
    Engine::Child<Butterfly> butterfly{this};
};

}

// Moves now and then, and when it is tapped.
class GiantTurtleBehaviour : public BaseBehaviour,
                             public StateReporter::IStateEnterHandler,
                             public Engine::IPointerClick {
public:
    void OnStateEntered(int nameHash) override;
    void OnPointerClick(Engine::PointerEvent&) override { Act(); }
    COMPONENT(GiantTurtleBehaviour, BaseBehaviour, StateReporter::IStateEnterHandler, Engine::IPointerClick)
private:
    void Act();
    Engine::Self<Engine::Animator> animator{this};
    Engine::RoutineHandle next;
};

// Waits for those who have completed the farm.
class ShipBehaviour : public BaseBehaviour, public Engine::IPointerClick {
public:
    void OnPointerClick(Engine::PointerEvent&) override;
    COMPONENT(ShipBehaviour, BaseBehaviour, Engine::IPointerClick)
private:
    Dependency<UiManager> uiManager{this};
};

}
