#pragma once
#include "farm/world/FarmHandlers.h"
#include "match3/boosters/GrownAnimals.h"

namespace Lodestar {
class CloudStorage;
}

namespace Bramblewick::Farm {

// Tells the boosters who has grown up.
class FarmHerd : public Object, public GrownAnimals {
public:
    void OnInjected() override;
    std::vector<Animal> GetGrown() const override;
    std::vector<Kind> KindsOfActiveFarm() const override;
    std::vector<Kind> KindsRaisedInStoredFarm() const override;

private:
    Dependency<FarmControllerAnimalHandler> animals{this, "MyFarm"};
    Dependency<GeneralFarmInfo> farm{this, "MyFarm"};
    Dependency<Lodestar::CloudStorage> storage{this};
};

}
