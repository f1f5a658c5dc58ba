#pragma once
#include "framework/core/BaseSettingsAsset.h"

namespace Bramblewick {

// What animals like to do, by their keys. Not read by the game: how animals stroll stands in farm/view/FarmAI.h.
class AnimalAISettings : public BaseSettingsAsset {
public:
    enum class ActionType { STAND, INTERACT_WITH_BUILDING, INTERACT_WITH_ANIMAL, INTERACT_WITH_OBJECT, WALK_AROUND };
    struct ActionInfo {
        ActionType actionType{};
        std::string buildingType;
        float weight = 0;
        REFLECT(actionType, buildingType, weight)
    };
    struct Info {
        std::string key;
        float aiTicksPeriod = 0;
        std::vector<ActionInfo> actionInfos;
        REFLECT(key, aiTicksPeriod, actionInfos)
    };
    std::vector<Info> infos;
    REFLECT(infos)
};
ENUM(AnimalAISettings::ActionType, STAND, INTERACT_WITH_BUILDING, INTERACT_WITH_ANIMAL, INTERACT_WITH_OBJECT,
    WALK_AROUND)

}
