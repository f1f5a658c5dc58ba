#pragma once
#include "kinds/AnimalType.h"
#include "kinds/BuildingType.h"

namespace Bramblewick::Narrative {

enum class AnimalAction { Buy, Upgrade_1, Upgrade_2 };  // Upgrade_2: it is fully grown
ENUM(AnimalAction, Buy, Upgrade_1, Upgrade_2)
enum class BuildingAction { ClearBlocker, UpgradeBuilding };
ENUM(BuildingAction, ClearBlocker, UpgradeBuilding)

// What the farm tells the story: some steps are followed by a short dialogue.
class NarrativeEvent {
public:
    using AnimalType = Farm::Info::AnimalType;
    using BuildingType = Farm::Info::BuildingType;

    // At the purchase or upgrade itself, and once the camera is back from it: the dialogue comes after the
    // second.
    virtual void HandlePreviewAnimalEvent(AnimalAction action, AnimalType animal) = 0;
    virtual void HandleAnimalEvent(AnimalAction action, AnimalType animal) = 0;
    // level: the new one; of a cleared blocker 0.
    virtual void HandleBuildingEvent(BuildingAction action, BuildingType building, int level) = 0;

protected:
    ~NarrativeEvent() = default;
};

}
