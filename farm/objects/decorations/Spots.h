#pragma once
#include "farm/world/FarmHandlers.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Offered.h"
#include "ui/elements/Bezier.h"

namespace Bramblewick::Farm::MapObjects::Decorations::Birds {

enum class SpotType : std::int32_t { Spot_1 = 1, Spot_2, Spot_3, Spot_4 };  // one of each in a land
ENUM(SpotType, Spot_1, Spot_2, Spot_3, Spot_4)

class Spot;

// A bird's way from the spot above it to another one. Both ends follow the spots.
class SpotBezier : public Bezier {
public:
    Engine::Link<Spot> target{this};
    Spot* TargetSpot() const;
    void SetTarget(Spot& spot);  // in place of the link
    void ChangePoint(int index, Engine::Vec3 value) override;
    COMPONENT(SpotBezier, Bezier)
    REFLECT(target)
private:
    Engine::Ptr<Spot> made;
};

// Where a bird can sit: in the scene, or in a building's model.
class Spot : public BaseBehaviour {
public:
    std::string area;
    SpotType type = SpotType::Spot_1;
    bool isFree = true;
    bool IsFree = true;  // at this moment
    Engine::Vec3 Position() const { return object().WorldPosition(); }
    void SetBeziers(const std::vector<Spot*>& others);          // ways that nobody has drawn are low arcs
    const SpotBezier* GetBezierToSpot(const Spot& next) const;  // nullptr: there is none
    COMPONENT(Spot, BaseBehaviour)
    REFLECT(area, type, isFree)
protected:
    void OnAwake() override { IsFree = isFree; }
};

// All spots of the farm by land. Buildings bring new ones when they are built on.
class SpotsController : public BaseBehaviour {
public:
    Engine::Event<> SpotsSet;                       // the farm has loaded
    Engine::Event<const std::string&> SpotsUpdate;  // with a land: its spots may be others now

    void SetSpots();
    void OnBuildingUpgraded(const std::string& area);
    std::vector<std::string> GetAreas() const;
    std::vector<Spot*> GetAllSpots(const std::string& area) const;  // none of an unknown land
    std::vector<Spot*> GetFreeSpots(const std::string& area) const;
    Spot* GetSpotByType(const std::string& area, SpotType type) const;
    COMPONENT(SpotsController, BaseBehaviour)
protected:
    void OnAwake() override;

private:
    void SetBeziers(const std::string& area);
    std::vector<Spot*> FindSpots() const;
    std::map<std::string, std::map<SpotType, Engine::Ptr<Spot>>> spots;
    Dependency<FarmControllerBuildingHandler> buildings{this, "MyFarm"};
    Dependency<MyFarmLoader> loader{this, "MyFarm"};
};

}
