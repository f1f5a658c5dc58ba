#pragma once
#include "engine/assets/Sprite.h"
#include "framework/core/BaseSettingsAsset.h"
#include "kinds/BuildingType.h"

namespace Bramblewick::Farm::Billboard {

class BillboardSettings : public BaseSettingsAsset {
public:
    std::int32_t unlockLevel = 0;  // the board is there once this is the next level
    REFLECT(unlockLevel)
};

// The pictures of buildings on the board; of a blocker it is what comes in its place.
class BillboardIconsSettings : public BaseSettingsAsset {
public:
    struct BuildingItem {
        Info::BuildingType type{};
        Engine::SpriteRef sprite;
        REFLECT(type, sprite)
    };
    std::vector<BuildingItem> buildingIcons;  // each type once
    REFLECT(buildingIcons)
    Engine::SpriteRef GetBuildingIcon(Info::BuildingType type) const {  // none without an entry
        auto found = std::ranges::find(buildingIcons, type, &BuildingItem::type);
        return found == buildingIcons.end() ? Engine::SpriteRef() : found->sprite;
    }
};

}
