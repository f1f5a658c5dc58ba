#pragma once
#include "engine/base/Reflect.h"

namespace Bramblewick::Farm::Info {

// What stands on a farm, and what stands in the way: a blocker hides an area until it is cleared. Saves and
// data hold the names.
enum class BuildingType : std::int32_t {
    House = 0,
    Feeder,
    DogHouse,
    PuppyHouse,
    Blocker_0 = 9,
    Blocker_1,
    Blocker_2,
    Blocker_3,
    Blocker_4,
    Blocker_5,
    Blocker_6,
    Blocker_7,
    Blocker_8,
    Zone_1_Unlocked = 20,
    Zone_2_Unlocked,
    Zone_3_Unlocked,
    Zone_4_Unlocked,
    Zone_5_Unlocked,
    Zone_6_Unlocked,
    Zone_7_Unlocked,
    Zone_8_Unlocked,
    Zone_1_Unlocked_Environment = 30,
    Tropical_Blocker_0 = 40,
    Tropical_Blocker_1,
    Tropical_Blocker_2,
    Tropical_Blocker_3,
    Tropical_Blocker_4,
    Tropical_Blocker_5,
    Tropical_Blocker_6,
    Tropical_Blocker_7,
    Tropical_Blocker_8,
    Tropical_Zone_0_Unlocked = 49,
    Tropical_Zone_1_Unlocked,
    Tropical_Zone_2_Unlocked,
    Tropical_Zone_3_Unlocked,
    Tropical_Zone_4_Unlocked,
    Tropical_Zone_5_Unlocked,
    Tropical_Zone_6_Unlocked,
    Tropical_Zone_7_Unlocked,
    Tropical_Zone_8_Unlocked,
    Undefined = 1000,
};
ENUM(BuildingType, House, Feeder, DogHouse, PuppyHouse, Blocker_0, Blocker_1, Blocker_2, Blocker_3, Blocker_4,
    Blocker_5, Blocker_6, Blocker_7, Blocker_8, Zone_1_Unlocked, Zone_2_Unlocked, Zone_3_Unlocked, Zone_4_Unlocked,
    Zone_5_Unlocked, Zone_6_Unlocked, Zone_7_Unlocked, Zone_8_Unlocked, Zone_1_Unlocked_Environment, Tropical_Blocker_0,
    Tropical_Blocker_1, Tropical_Blocker_2, Tropical_Blocker_3, Tropical_Blocker_4, Tropical_Blocker_5,
    Tropical_Blocker_6, Tropical_Blocker_7, Tropical_Blocker_8, Tropical_Zone_0_Unlocked, Tropical_Zone_1_Unlocked,
    Tropical_Zone_2_Unlocked, Tropical_Zone_3_Unlocked, Tropical_Zone_4_Unlocked, Tropical_Zone_5_Unlocked,
    Tropical_Zone_6_Unlocked, Tropical_Zone_7_Unlocked, Tropical_Zone_8_Unlocked, Undefined)

}  // namespace Bramblewick::Farm::Info
