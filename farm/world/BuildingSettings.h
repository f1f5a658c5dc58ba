#pragma once
#include "farm/world/AnimalSettings.h"
#include "farm/world/Point.h"
#include "kinds/BuildingType.h"

namespace Bramblewick::Farm::Settings {

// The pictures of one kind of building: templates by skin.
struct FarmBuildingSettingsGraphicsItem {
    struct SkinData {
        std::string skinKey, sceneObject;
        REFLECT(skinKey, sceneObject)
        RENAMED(sceneObject, "template")
    };
    Info::BuildingType type{};
    std::string Template, DefaultSkin;  // Template: the building's view, which takes a skin as its child
    std::vector<SkinData> Skins;
    REFLECT(type, Template, DefaultSkin, Skins)
    std::string GetSkinTemplate(std::string_view key) const;  // empty: it has no such skin
    std::vector<std::string> SkinKeys() const;
};

class FarmBuildingSettings : public BaseSettingsAsset {
public:
    struct UpgradeInfo {
        std::string skinKey;
        std::int32_t diamondReward = 0;
        REFLECT(skinKey, diamondReward)
    };
    struct Replacement {
        Point localOffset;  // from the blocker's place, in building cells
        Info::BuildingType buildingKey{};
        REFLECT(localOffset, buildingKey)
    };
    struct BuildingData {
        std::string Area;                       // the land that it belongs to
        Point size;                             // building cells
        std::vector<UpgradeInfo> upgradeInfos;  // one for each level that it can reach
        std::vector<Info::BuildingType> AdditionalUpgradeBuildings;
        bool IsClearable = false, IsUpgradable = true;
        LookCameraData LookCamera;
        std::vector<Replacement> ReplacementBuildings;  // come when this blocker goes; the first is the land's main one
        REFLECT(Area, size, upgradeInfos, AdditionalUpgradeBuildings, IsClearable, IsUpgradable, LookCamera,
            ReplacementBuildings)
    };
    struct GraphicsData {
        Info::BuildingType type{};
        std::string AssetBundle, Path;  // of its FarmBuildingSettingsGraphicsItem
        BuildingData data;
        REFLECT(type, AssetBundle, Path, data)
    };
    std::vector<GraphicsData> Buildings;
    REFLECT(Buildings)

    bool IsKnown(Info::BuildingType type) const {
        return std::ranges::find(Buildings, type, &GraphicsData::type) != Buildings.end();
    }
    const BuildingData& GetBuildingData(Info::BuildingType type) const;  // throws: each kind that stands has an entry
    std::shared_ptr<const FarmBuildingSettingsGraphicsItem> GetBuildingGraphics(Info::BuildingType type) const;
};

// Templates that views are made of, by id: "Animal", "Dog", "AnimalNameBanner" …
class FarmObjectSettings : public BaseSettingsAsset {
public:
    std::vector<SceneObjectData> Buildings, Animals, Uis;
    REFLECT(Buildings, Animals, Uis)
    const Engine::Template* GetBuildingTemplate(std::string_view id) const;
    const Engine::Template* GetAnimalTemplate(std::string_view id) const;
    const Engine::Template* GetUiTemplate(std::string_view id) const;
};

}
