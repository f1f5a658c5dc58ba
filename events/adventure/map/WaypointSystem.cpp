#include "events/adventure/map/WaypointSystem.h"
#include "engine/base/Random.h"
#include "events/EventsController.h"
#include "farm/objects/buildings/ModelParts.h"
#include "farm/world/terrain/CameraController.h"
#include "framework/core/Check.h"

namespace Bramblewick::Events {

using namespace Engine;

void WaypointSystem::OnAwake() {
    BaseBehaviour::OnAwake();
    points = object().GetComponentsInChildren<WaypointBehaviour>(true);
}

const WaypointBehaviour& WaypointSystem::GetWaypointByLevel(int level) const {
    Check::False(points.empty(), "The adventure's map has no waypoints");
    return *points[std::size_t(std::clamp(level - 1, 0, int(points.size()) - 1))];
}

// Seen from above, a puppy covers the ground behind it.
bool WaypointSystem::HidesNumber(Vec3 point) const {
    return std::ranges::any_of(points, [&](auto* waypoint) {
        const Vec3 behind = waypoint->GetLocation() - point;
        return std::abs(behind.x) < waypoint->free && behind.z > 0 && behind.z < 3.8f;
    });
}

std::vector<Vec3> WaypointSystem::FindSpots(const WaypointBehaviour& around) const {
    constexpr std::size_t rounds = 3;  // who came first moves up when all are there
    std::vector<Vec3> spots;
    for (std::size_t i = 0; i < rounds * agents.size(); ++i) {
        if (i >= agents.size())
            spots.erase(spots.begin());
        spots.push_back(around.GetFreePoint(ChanceForShow(*this), spots,
            [&](Vec3 point) { return !HidesNumber(point) && agents[i % agents.size()]->CheckLocation(point); }));
    }
    return spots;
}

void WaypointSystem::SpawnPuppies(int level) {
    const auto& here = GetWaypointByLevel(level);
    camera->SetPointCameraLooksAt(here.GetLocation());
    for (auto& name : puppies)
        if (auto* puppy = Instantiate<PuppyAgentBehaviour>(world().scenes.FindTemplate(name), object().parent()))
            agents.push_back(puppy);
    const auto spots = FindSpots(here);
    for (std::size_t i = 0; i < agents.size(); ++i) {
        agents[i]->PlaceTo(spots[i]);
        agents[i]->LookAt(here.GetLocation());
    }
    ApplyAccessories();
}

void WaypointSystem::ApplyAccessories() {
    const auto event = events->GetCurrentEventName(EventName::Adventure);
    if (!event)
        return;
    for (auto* agent : agents)
        if (auto* wardrobe = agent->GetComponentInChildren<Farm::MapObjects::Buildings::DogAccessories>())
            wardrobe->ShowAccessory(*event);
}

bool WaypointSystem::AreAgentsOnTheirWay() const {
    return std::ranges::any_of(agents, [](auto* agent) { return agent->IsOnItsWay(); });
}

void WaypointSystem::HandleCameraInput(float duration, Vec3 location) {
    camera->DisableInput();
    camera->CenterCamera(location, {}, true, duration);
    camera->DoAfterDelay(duration, [camera = camera.get()] { camera->EnableInput(); });
}

void WaypointSystem::MoveAgentsTo(int level) {
    const auto& there = GetWaypointByLevel(level);
    HandleCameraInput(1.5f, there.GetLocation());
    const auto spots = FindSpots(there);
    float delay = 0;  // each begins a little later than the one before
    for (std::size_t i = 0; i < agents.size(); ++i) {
        agents[i]->MoveTo(spots[i], delay * float(i));
        delay = ChanceForShow(*this).Range(delay, 0.2f);
    }
}

void WaypointSystem::RollAgentsBack(int from, int to) {
    const auto& there = GetWaypointByLevel(to);
    HandleCameraInput(3, there.GetLocation());
    const auto spots = FindSpots(there);
    for (std::size_t i = 0; i < agents.size(); ++i) {
        const Vec3 spot = spots[i];
        std::vector<Vec3> path{agents[i]->Position()};
        for (int level = from - 1; level > to; --level)  // it keeps its place in the pack
            path.push_back(GetWaypointByLevel(level).GetLocation() + spot - there.GetLocation());
        path.push_back(spot);
        agents[i]->RollbackWithPath(std::move(path));
    }
}

void WaypointSystem::RollAgentsBackTo(int level) {
    const auto& there = GetWaypointByLevel(level);
    HandleCameraInput(3, there.GetLocation());
    const auto spots = FindSpots(there);
    for (std::size_t i = 0; i < agents.size(); ++i)
        agents[i]->RollbackTo(spots[i]);
}

void WaypointSystem::MakeRoom(int level, Vec3 place) {
    constexpr float near = 2;
    std::vector<Vec3> taken{place};
    for (auto* agent : agents)
        taken.push_back(agent->Position());
    for (auto* agent : agents) {
        if (glm::distance(agent->Position(), place) >= near)
            continue;
        taken.push_back(GetWaypointByLevel(level).GetFreePoint(ChanceForShow(*this), taken,
            [&](Vec3 point) { return !HidesNumber(point) && agent->CheckLocation(point); }));
        agent->MoveTo(taken.back(), 0);
    }
}

void WaypointSystem::MakePuppiesHappy() {
    for (auto* agent : agents)
        agent->PlayHappyAnimation();
}

void WaypointSystem::OnRollbackFail() {
    for (auto* agent : agents)
        agent->PlaySadAnimation();
}

}
