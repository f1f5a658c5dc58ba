#pragma once
#include "engine/anim/Tween.h"
#include "engine/input/Collider.h"
#include "engine/render/Renderer.h"
#include "farm/objects/decorations/Spots.h"
#include "farm/world/terrain/Tappable.h"
#include "framework/core/Reference.h"
#include "ui/elements/StateEvents.h"

namespace Bramblewick::SceneObjectPooling {
class SceneObjectPool;
}

namespace Bramblewick::Farm::MapObjects::Decorations::Birds {

// How a bird looks, idles and flies.
class BirdView : public Terrain::Tappable,
                 public StateReporter::IStateFinishedHandler,
                 public StateReporter::IStateEnterHandler {
public:
    Engine::Event<> PointerClick;
    void SetStartPosition(Engine::Vec3 point);  // also ends a flight
    void StartFly(const SpotBezier* curve, const std::function<void()>& onStart, std::function<void()> onComplete);
    void SetRandomTexture();
    void SetRandomFlight();  // what it does next while it sits

    void OnStateEntered(int nameHash) override;
    void OnStateFinished(int nameHash) override;
    COMPONENT(BirdView, Tappable, StateReporter::IStateFinishedHandler, StateReporter::IStateEnterHandler)
    REFLECT(textures, body, wing)
protected:
    void OnAwake() override;
    void OnTap(Engine::PointerEvent&) override { PointerClick(); }

private:
    void LookTo(Engine::Vec3 point);
    std::vector<std::string> textures;  // sprites of bodies; each wing is NAME_wing
    Engine::Link<Engine::SpriteRenderer> body{this}, wing{this};
    Engine::Self<Engine::Animator> animator{this};
    Engine::Self<Engine::BoxCollider> boxCollider{this};
    Engine::Tween flight;
    int flight1Repetitions = 0;
};

class BirdsController;

// Sits, and now and then flies to another spot of its land.
class Bird : public Engine::Object {
public:
    enum class State { Static, Flight };
    Bird(Spot& start, BirdView& birdView, BirdsController& birds);
    void Settle();  // begins its life
    void Leave(SceneObjectPooling::SceneObjectPool& pool);
    void StartFly(bool byPlayer);
    void StartFlyToSpot(Spot* spot, bool byPlayer);
    void OnSpotsUpdate(const std::string& area);
    Spot* CurrentSpot() const { return currentSpot.get(); }
    State CurrentState() const { return state; }

private:
    void Wait(float seconds);
    void SitOn(Spot& spot);
    Engine::Ptr<Spot> currentSpot;
    std::string area;
    SpotType type;
    State state = State::Static;
    Engine::Ptr<BirdView> view;
    BirdsController& controller;
    Engine::RoutineHandle routine;
};

// Puts birds on the spots of the lands that are open.
class BirdsController : public BaseBehaviour {
public:
    static constexpr int minBirdsCount = 1, maxBirdsCount = 3;  // in a land
    void SetBirdsOnSpots();
    Spot* GetRandomFreeSpot(const std::string& area) const;  // nullptr: all are taken
    Spot* GetSpotByType(const std::string& area, SpotType type) const;
    bool IsAreaVisible(const std::string& area) const;
    const std::map<std::string, std::vector<std::unique_ptr<Bird>>>& Birds() const { return birds; }
    COMPONENT(BirdsController, BaseBehaviour)
protected:
    void OnAwake() override;

private:
    std::map<std::string, std::vector<std::unique_ptr<Bird>>> birds;
    Dependency<FarmControllerAreaHandler> areas{this, "MyFarm"};
    Reference<SpotsController> spotsController{this};
    Dependency<SceneObjectPooling::SceneObjectPool> pool{this};
};

}
