#pragma once
#include "engine/render/Particles.h"
#include "farm/world/FarmHandlers.h"
#include "farm/world/terrain/Tappable.h"
#include "framework/core/BaseBehaviour.h"
#include "ui/elements/StateEvents.h"

namespace Bramblewick {
class UiManager;
namespace Audio {
class AudioManager;
}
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
class GiantTurtleBehaviour : public Terrain::Tappable, public StateReporter::IStateEnterHandler {
public:
    void OnStateEntered(int nameHash) override;
    COMPONENT(GiantTurtleBehaviour, Tappable, StateReporter::IStateEnterHandler)
protected:
    void OnTap(Engine::PointerEvent&) override;

private:
    void Move();
    Engine::Self<Engine::Animator> animator{this};
    Engine::RoutineHandle next;
};

// A small animal that belongs to nobody: it hops when it is tapped.
class GuestBehaviour : public Terrain::Tappable {
public:
    COMPONENT(GuestBehaviour, Tappable)
protected:
    void OnTap(Engine::PointerEvent&) override;

private:
    Engine::Self<Engine::Animator> animator{this};
    Dependency<Audio::AudioManager> audio{this};
};

// Waits for those who have completed the farm.
class ShipBehaviour : public Terrain::Tappable {
public:
    COMPONENT(ShipBehaviour, Tappable)
protected:
    void OnTap(Engine::PointerEvent&) override;

private:
    Dependency<UiManager> uiManager{this};
};

}
