#pragma once
#include "engine/base/Event.h"
#include "framework/core/Names.h"
#include "kinds/AnimalArchetype.h"
#include <vector>

namespace Bramblewick {

// What boosters need to know of the farm, which offers it:
//     module.Singleton<FarmController, GrownAnimals>();
// Read only once all saved states are loaded. Offered<GrownAnimals>: without it no animal helps in the levels.
struct GrownAnimals {
    using Kind = Farm::Info::AnimalArchetype;
    struct Animal {
        Kind kind{};
        bool isEventAnimal = false;  // a guest: it brings its kind's booster, but doesn't shorten the waiting
    };
    Event<const Animal&> onGrown;  // one has just reached its last level; GetGrown has it already

    virtual std::vector<Animal> GetGrown() const = 0;         // at their last level, as they came to the farm
    virtual std::vector<Kind> KindsOfActiveFarm() const = 0;  // that can live there
    // Of saves from before there were boosters: kinds, without dogs, with an animal above level 1. Reads what is
    // stored.
    virtual std::vector<Kind> KindsRaisedInStoredFarm() const = 0;

protected:
    ~GrownAnimals() = default;
};

}
