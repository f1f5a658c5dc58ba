#pragma once
#include "farm/world/FarmHandlers.h"
#include "farm/world/FarmSettings.h"

namespace Bramblewick::Farm {

class FarmSettingsAdapterImplementation : public Object, public FarmSettingsAdapter {
public:
    const Settings::FarmSettings& Settings() const override { return *settings; }
    const std::vector<Settings::FarmArea>& GetAreas() const override { return Current().areas; }
    const Settings::FarmSettings::GridSettings& GetGrid() const override { return Current().grid; }
    const Settings::FarmArea& GetFarmArea(std::string_view name) const override;
    const Settings::FarmArea* GetFarmAreaByPoint(Point animalCell) const override;

private:
    const Settings::FarmSettings::FarmPrivateSettings& Current() const;
    Dependency<Settings::FarmSettings> settings{this};
    Dependency<MyFarmLoader> loader{this, "MyFarm"};
};

}
