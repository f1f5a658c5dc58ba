#include "farm/world/FarmSettings.h"
#include "farm/world/FarmSettingsAdapterImplementation.h"
#include "framework/core/Check.h"

namespace Bramblewick::Farm::Settings {

template <class T, class M, class V>
static const T* FirstWith(const std::vector<T>& list, M T::* member, const V& value) {
    auto found = std::ranges::find(list, value, member);
    return found == list.end() ? nullptr : &*found;
}

const AnimalSearchingRect* FarmArea::GetInnerArea(std::string_view name) const {
    return FirstWith(InnerAreas, &AnimalSearchingRect::Name, name);
}

std::vector<FarmShopSettings::AnimalShopData> FarmShopSettings::GetAnimals(const std::string& farm) const {
    const auto source = farm == Engine::ToText(Settings::Source::TropicalFarm) ? Settings::Source::TropicalFarm
        : farm == Engine::ToText(Settings::Source::SnowAdventure)              ? Settings::Source::SnowAdventure
                                                                               : Settings::Source::Farm;
    auto own = animals;
    std::erase_if(own, [source](auto& animal) { return animal.Source != source; });
    return own;
}

const FarmShopSettings::AnimalShopData* FarmShopSettings::GetAnimalShopData(Info::AnimalType type) const {
    return FirstWith(animals, &AnimalShopData::Type, type);
}

const UpgradeBuildingSettings::BuildingData* UpgradeBuildingSettings::GetBuildingData(Info::BuildingType type) const {
    return FirstWith(buildings, &BuildingData::Type, type);
}

}

namespace Bramblewick::Farm {

const Settings::FarmSettings::FarmPrivateSettings& FarmSettingsAdapterImplementation::Current() const {
    const auto name = loader->CurrentFarm();
    for (auto& farm : settings->farms)
        if (farm.name == name)
            return farm;
    Check::Throw<CheckingException>(Log::Format("GameDesign/Farm.json has no farm {0}", name));
}

const Settings::FarmArea& FarmSettingsAdapterImplementation::GetFarmArea(std::string_view name) const {
    auto& areas = GetAreas();
    Check::False(areas.empty(), "The farm {0} has no lands", loader->CurrentFarm());
    auto found = std::ranges::find(areas, name, &Settings::FarmArea::Name);
    return found == areas.end() ? areas.front() : *found;
}

const Settings::FarmArea* FarmSettingsAdapterImplementation::GetFarmAreaByPoint(Point animalCell) const {
    for (auto& area : GetAreas())
        if (area.Bounds.Contains(animalCell))
            return &area;
    return nullptr;
}

}
