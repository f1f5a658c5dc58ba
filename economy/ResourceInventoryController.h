#pragma once
#include "economy/Inventory.h"
#include "engine/base/Math.h"
#include "framework/core/Offered.h"
#include "framework/link/Migrations.h"
#include "kinds/Resource.h"

namespace Bramblewick {
class AnalyticsSources;
class IRewardProvider;
}

namespace Bramblewick::Inventories {

using Wishes::Resource;

// Offered by the farm's settings.
struct StartingGoods {
    virtual int StartStarsCount() const = 0;

protected:
    ~StartingGoods() = default;
};

// The farm's goods: stars, food, toys and tools.
class ResourceInventoryController : public InventoryController<Resource> {
public:
    const char* componentName() const override { return "resourceInventory"; }
    void OnInjected() override;

    Event<int>& ResourceChanged(Resource resource) { return resourceChanged[resource]; }  // what one kind was set to
    void Set(Resource resource, std::int64_t value) override;
    void Add(Resource resource, int amount) { Set(resource, std::int64_t(Get(resource)) + amount); }
    bool Spend(Resource resource, int amount);  // false, and nothing happens, when there are too few
    int Stars() const { return Get(Resource::Star); }
    bool SpendStars(int amount) { return Spend(Resource::Star, amount); }

    struct ResourceItem {
        Resource resource;
        int count;
    };
    // What is held at all; extra: toys and care, simple: the rest.
    void GetResources(std::vector<ResourceItem>& simple, std::vector<ResourceItem>& extra) const;

    // An order is who waits for a resource: told where in the world it comes from. Nobody tells them yet.
    void AddOrder(Resource resource, const Object* owner, std::function<void(Engine::Vec3)> order);
    void RemoveOrder(Resource resource, const Object* owner);
    void NotifyOrder(Resource resource, Engine::Vec3 position);

protected:
    void Init() override {}
    std::unique_ptr<InventoryState<Resource>> CreateDefaultState() override;

private:
    void AddMigrations();
    void AddCommands();
    Dependency<AnalyticsSources> sources{this};
    Dependency<IRewardProvider> rewards{this};
    Dependency<MigrationEvents> migrationEvents{this};
    Offered<StartingGoods> startingGoods{this};
    std::map<Resource, Event<int>> resourceChanged;
    std::map<Resource, Event<Engine::Vec3>> orders;
};

}

namespace Bramblewick {
using Inventories::ResourceInventoryController;
}
