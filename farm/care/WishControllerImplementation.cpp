#include "farm/care/WishControllerImplementation.h"
#include "engine/scene/SceneManager.h"
#include "farm/care/ResourcesWish.h"
#include "farm/world/EmptyWish.h"
#include "farm/world/FarmHandlers.h"

namespace Bramblewick::Wishes {

using Farm::Info::AnimalType;

void WishControllerImplementation::OnInjected() {
    DataController::OnInjected();
    AddMigrations();
}

void WishControllerImplementation::Init() {
    world().scenes.onSceneUnloaded.Remove(this);
    world().scenes.onSceneUnloaded.Add(this, [this](const std::string&) {
        for (auto& wish : loadedWishes)
            wish->Dispose();
        loadedWishes.clear();
    });
}

std::shared_ptr<Wish> WishControllerImplementation::GetWishOfAnimal(AnimalType type) {
    auto rows = sequence->GetAnimalWishes(type);
    auto& fulfilled = Data()->fulfilledAnimalsWishes;
    auto known = fulfilled.find(type);
    std::size_t done = known == fulfilled.end() ? 0 : std::size_t(std::max(known->second, 0));
    if (done >= rows.size())
        return world().Make<EmptyWish>();
    auto& next = *rows[done];
    Callback<> onFulfilled{this, [this, type] {
                               ++Data()->fulfilledAnimalsWishes[type];
                               Save();
                           }};
    std::shared_ptr wish = world().Make<Implementations::ResourcesWish>(
        next.resource, next.count, next.reward.jewels, std::move(onFulfilled));
    loadedWishes.push_back(wish);
    return wish;
}

std::vector<Resource> WishControllerImplementation::GetAllWishResources(AnimalType type) const {
    std::vector<Resource> all;
    for (auto* wish : sequence->GetAnimalWishes(type))
        all.push_back(wish->resource);
    return all;
}

// Saves of older versions know how far the animals have grown, but not by which wishes.
void WishControllerImplementation::AddMigrations() {
    FollowMigrations(*migrationEvents);
    for (auto* id : {"Migration_1_0_2", "Migration_1_4_0", "Migration_1_4_1"})
        AddMigration(std::string(id) + "_BeforeStart", [this] {
            Reset();
            Save();
        });
    AddMigration("Migration_1_4_1_Complete", [this] { TakeOverLevels(); });
    AddMigration("Migration_1_4_3_2_BeforeStart", [this] {
        Load();
        TakeOverLevels();
    });
}

void WishControllerImplementation::TakeOverLevels() {
    auto& fulfilled = Data()->fulfilledAnimalsWishes;
    fulfilled.clear();
    if (farm)
        for (auto& animal : farm->GetAnimals(std::vector{Farm::Info::AnimalArchetype::Dog}))
            if (animal.level > 0)
                fulfilled[animal.type] = std::max(fulfilled[animal.type], animal.level);
    Save();
}

}
