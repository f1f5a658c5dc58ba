#pragma once
#include "events/adventure/map/PuppyAgentBehaviour.h"
#include "events/adventure/map/WaypointBehaviour.h"
#include "framework/core/Reference.h"

namespace Bramblewick::Farm::Camera {
class CameraController;
}

namespace Bramblewick::Events {

class EventsController;

// The way up and the puppies on it. Waypoints stand below its object, in the order of their levels; those count from 1,
// and beyond either end the last waypoint there is meant.
class WaypointSystem : public BaseBehaviour {
public:
    std::vector<std::string> puppies;  // their templates

    const WaypointBehaviour& GetWaypointByLevel(int level) const;
    const std::vector<PuppyAgentBehaviour*>& Agents() const { return agents; }

    bool AreAgentsOnTheirWay() const;
    void SpawnPuppies(int level);                  // and the camera looks there
    void MoveAgentsTo(int level);                  // a level was won
    void RollAgentsBack(int from, int to);         // one was lost: through every waypoint between
    void RollAgentsBackTo(int level);              // straight, wherever they are
    void MakeRoom(int level, Engine::Vec3 place);  // so that nobody covers who stands there
    void ApplyAccessories();                       // what they have to wear for the event that runs
    void MakePuppiesHappy();
    void OnRollbackFail();  // there is no way further back: they are only sad

    COMPONENT(WaypointSystem, BaseBehaviour)
    REFLECT(puppies)
protected:
    void OnAwake() override;

private:
    bool HidesNumber(Engine::Vec3 point) const;
    std::vector<Engine::Vec3> FindSpots(const WaypointBehaviour& around) const;  // one for each agent
    void HandleCameraInput(float duration, Engine::Vec3 location);

    std::vector<WaypointBehaviour*> points;
    std::vector<PuppyAgentBehaviour*> agents;
    Reference<Farm::Camera::CameraController> camera{this};
    Engine::Dependency<EventsController> events{this};
};

}
