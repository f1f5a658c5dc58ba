#pragma once
#include "farm/world/Point.h"
#include "farm/world/Vocabulary.h"
#include "kinds/BuildingType.h"
#include <list>
#include <map>
#include <string>

template <class T> struct Engine::Reflection<std::list<T>> : Engine::ListReflection<std::list<T>> {};

// The saved farm. Only the farm's controller writes here; all others read one animal or building at a time.
namespace Bramblewick::Farm::Info {

struct AnimalInfo {
    std::int32_t Id = 0;  // of its farm
    AnimalType Type{};
    std::int32_t Level = 0;  // 0 baby, 1, 2 fully grown
    std::string Name, Accessory;
    std::vector<std::string> PurchasedAccessories;
    std::string SpawnLocation;  // the farm that it came to
    AnimalPlacementType Placement{};
    REFLECT(Id, Type, Level, Name, Accessory, PurchasedAccessories, SpawnLocation, Placement)
};

struct AnimalState : AnimalInfo {
    bool HasHeart = false;
    REFLECT_WITH(AnimalInfo, HasHeart)
};

struct BuildingState {
    BuildingType Type{};
    std::int32_t Id = 0;
    Point Position;  // the building cell of its lowest corner
    std::string Skin = "Default";
    std::int32_t Level = 0;
    REFLECT(Type, Id, Position, Skin, Level)
};

struct ClearableBuildingState {
    std::string type;  // saves name it; nothing is created by this name
    bool IsCleared = false;
    REFLECT(type, IsCleared)
    RENAMED(type, "$type")
};

struct BaseBuildingState : BuildingState {
    std::map<std::string, ClearableBuildingState> components;
    REFLECT_WITH(BuildingState, components)
};

struct FarmState {
    std::string name;
    std::int32_t nextAnimalId = 1, nextBuildingId = 1;
    // Lists: their controllers hold on to single records.
    std::list<BaseBuildingState> buildings;
    std::list<AnimalState> animals;
    std::vector<std::string> unlockedAreas;  // in the order in which they were opened
    REFLECT(name, nextAnimalId, nextBuildingId, buildings, animals, unlockedAreas)
};

struct FarmAggregatorState {
    std::string currentFarm;
    std::map<std::string, FarmState> farms;
    REFLECT(currentFarm, farms)
};

}
