#include "farm/world/BuildingSettings.h"
#include "content/AssetLookup.h"
#include "framework/core/Check.h"
#include "text/Strings.h"

namespace Bramblewick::Farm::Settings {

std::string FarmBuildingSettingsGraphicsItem::GetSkinTemplate(std::string_view key) const {
    if (key.empty() || Lower(std::string(key)) == "default")
        return DefaultSkin;
    auto skin = std::ranges::find(Skins, key, &SkinData::skinKey);
    return skin == Skins.end() ? "" : skin->sceneObject;
}

std::vector<std::string> FarmBuildingSettingsGraphicsItem::SkinKeys() const {
    std::vector<std::string> keys;
    std::ranges::transform(Skins, std::back_inserter(keys), &SkinData::skinKey);
    return keys;
}

const FarmBuildingSettings::BuildingData& FarmBuildingSettings::GetBuildingData(Info::BuildingType type) const {
    auto entry = std::ranges::find(Buildings, type, &GraphicsData::type);
    Check::True(entry != Buildings.end(), "Building graphics for {0} was not found!", type);
    return entry->data;
}

std::shared_ptr<const FarmBuildingSettingsGraphicsItem> FarmBuildingSettings::GetBuildingGraphics(
    Info::BuildingType type) const {
    auto entry = std::ranges::find(Buildings, type, &GraphicsData::type);
    if (entry == Buildings.end()) {
        Log::Warning("FarmBuildingSettings has no graphics with type {0}", type);
    } else if (std::shared_ptr item = AssetLookup::Of(world()).ResourceLoad<FarmBuildingSettingsGraphicsItem>(
                   entry->Path, entry->AssetBundle)) {
        return item;
    } else {
        Log::Warning("Asset bundle {0} was not loaded, cannot load building data for {1}", entry->AssetBundle, type);
    }
    Log::Warning("Building graphics for {0} was not found!", type);
    return nullptr;
}

const Engine::Template* FarmObjectSettings::GetBuildingTemplate(std::string_view id) const {
    return GetSceneObjectFromCollection(id, Buildings);
}
const Engine::Template* FarmObjectSettings::GetAnimalTemplate(std::string_view id) const {
    return GetSceneObjectFromCollection(id, Animals);
}
const Engine::Template* FarmObjectSettings::GetUiTemplate(std::string_view id) const {
    return GetSceneObjectFromCollection(id, Uis);
}

}
