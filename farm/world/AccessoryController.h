#pragma once
#include "farm/world/AccessoryGenerator.h"
#include "framework/core/Core.h"
#include "framework/link/Migrations.h"
#include "framework/persistence/Storage.h"

namespace Bramblewick::Farm {

class AccessoryController : public Object, public AccessoryGenerator {
public:
    void OnInjected() override;
    void SetAccessoryListForAnimal(Info::AnimalArchetype kind, const std::vector<std::string>& accessories) override;
    std::vector<std::string> GetAccessoriesByType(
        Info::AnimalArchetype kind, const std::vector<AccessoryKeys>& slots) const override;
    void Reset();  // to what is stored

private:
    using Pool = std::map<Info::AnimalArchetype, std::map<AccessoryKeys, std::string>>;
    Pool accessoryPool;
    Dependency<Lodestar::CloudStorage> storage{this};
    Dependency<Lodestar::Core> core{this};
    Dependency<MigrationEvents> migrationEvents{this};
};

}
