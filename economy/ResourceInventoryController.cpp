#include "economy/ResourceInventoryController.h"
#include "engine/console/Console.h"
#include "framework/core/Log.h"
#include "services/Rewards.h"

namespace Bramblewick::Inventories {

void ResourceInventoryController::OnInjected() {
    DataController::OnInjected();
    AddMigrations();
    AddCommands();
    rewards->AddEnroll(
        ItemType::Star, this, [this](const RewardItem& item, auto&, bool) { Add(Resource::Star, item.Count); });
    rewards->AddEnroll(ItemType::Button, this,
        [this](const RewardItem& item, auto&, bool) { Add(Resource::SnowAdventureButton, item.Count); });
    sources->AddSource(this, [this](AnalyticsInfo& info) {
        if (!info.balances)
            return;
        auto& soft = info.balances->soft.emplace();
        for (auto& [resource, count] : GetAll())
            if (count)
                soft[Engine::ToText(resource)] = count;
    });
}

std::unique_ptr<InventoryState<Resource>> ResourceInventoryController::CreateDefaultState() {
    auto state = std::make_unique<InventoryState<Resource>>();
    state->items[Resource::Star] = startingGoods ? startingGoods->StartStarsCount() : 0;
    return state;
}

void ResourceInventoryController::Set(Resource resource, std::int64_t value) {
    InventoryController::Set(resource, value);
    ResourceChanged(resource)(int(std::clamp<std::int64_t>(value, INT32_MIN, INT32_MAX)));
}

bool ResourceInventoryController::Spend(Resource resource, int amount) {
    if (amount < 0 || Get(resource) < amount)
        return false;
    Set(resource, std::int64_t(Get(resource)) - amount);
    return true;
}

void ResourceInventoryController::GetResources(
    std::vector<ResourceItem>& simple, std::vector<ResourceItem>& extra) const {
    for (auto& [resource, count] : GetAll())
        if (count)
            (Wishes::IsExtraResource(resource) ? extra : simple).push_back({resource, count});
}

// ---- orders ----
void ResourceInventoryController::AddOrder(
    Resource resource, const Object* owner, std::function<void(Engine::Vec3)> order) {
    orders[resource].Add(owner, std::move(order));
}

void ResourceInventoryController::RemoveOrder(Resource resource, const Object* owner) {
    auto found = orders.find(resource);
    if (found == orders.end())
        return Log::Error("Can't remove order from unexisting entry {0}", Engine::ToText(resource));
    found->second.Remove(owner);
}

void ResourceInventoryController::NotifyOrder(Resource resource, Engine::Vec3 position) {
    if (auto found = orders.find(resource); found != orders.end())
        found->second(position);
}

// ---- saves of older versions, and developers ----
void ResourceInventoryController::AddMigrations() {
    FollowMigrations(*migrationEvents);
    for (auto* id : {"Migration_1_0_2", "Migration_1_1_0"})
        AddMigration(std::string(id) + "_BeforeStart", [this] { Reset(); });
    // The farm's goods begin anew; what was earned in the event stays.
    for (auto* id : {"Migration_1_4_0", "Migration_1_4_1"}) {
        AddMigration(std::string(id) + "_BeforeStart", [this] {
            auto stored = Stored();
            Reset();
            if (!stored)
                return;
            if (auto found = stored->items.find(Resource::SnowAdventureButton); found != stored->items.end())
                Data()->items.insert(*found);
        });
        AddMigration(std::string(id) + "_Complete", [this] { Save(); });
    }
}

void ResourceInventoryController::AddCommands() {
    auto& console = Console::Of(*this);
    console.Add(this, "AddAllResources", "Gives so many of each of the farm's goods", [this](int value) {
        for (auto number : Engine::TypeOf<Resource>().values)
            Add(Resource(number), value);
    });
    console.Add(this, "DoBarnRevision", "Lists the farm's goods",
        [this] { Log::Info("There is many resources in barn: {0}", GetAll()); });
    console.Add(this, "Add", "Gives so many of one of the farm's goods",
        [this](Resource resource, int amount) { Add(resource, amount); });
}

}
