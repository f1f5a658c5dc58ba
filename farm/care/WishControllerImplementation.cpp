/*
 * Gives each type of animal its next open wish and keeps how far it has come. The saved
 * fulfilledAnimalsWishes tells how many wishes at the start of a type's sequence are done;
 * OpenWishes leaves those out and GetWishOfAnimal makes the first of the rest. The callbacks of
 * that wish write back: fulfilment raises the count, and progress goes to begunWishes. Wishes
 * handed out stay in loadedWishes until a scene is unloaded, which disposes of them.
 */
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
    // A second Init would otherwise add a second handler.
    world().scenes.onSceneUnloaded.Remove(this);
    world().scenes.onSceneUnloaded.Add(this, [this](const std::string&) {
        // Whoever still holds such a wish can play it, but it no longer writes to the data.
        for (auto& wish : loadedWishes)
            wish->Dispose();
        loadedWishes.clear();
    });
    FillResourcePool();
}

WishesSequence::Prototypes WishControllerImplementation::OpenWishes(AnimalType type) const {
    auto rows = sequence->GetAnimalWishes(type);
    auto& fulfilled = Data()->fulfilledAnimalsWishes;
    auto known = fulfilled.find(type);
    // A saved count may not fit the sequence: 7 done of 5 rows leaves an empty list, and a
    // negative count skips nothing.
    auto done = known == fulfilled.end() ? 0 : std::clamp<std::ptrdiff_t>(known->second, 0, std::ssize(rows));
    rows.erase(rows.begin(), rows.begin() + done);
    return rows;
}

void WishControllerImplementation::FillResourcePool() {
    resourcePool.clear();
    // A type has a row for each wish; the set makes its open wishes count once.
    std::set<AnimalType> kinds;
    for (auto& row : sequence->resourceWishes)
        kinds.insert(row.animal);
    for (auto kind : kinds)
        for (auto* wish : OpenWishes(kind))
            resourcePool[wish->resource] += wish->count;
}

std::shared_ptr<Wish> WishControllerImplementation::GetWishOfAnimal(AnimalType type) {
    auto open = OpenWishes(type);
    if (open.empty())
        return world().Make<EmptyWish>();
    auto& next = *open.front();
    // A type without an entry starts at 0 and becomes 1. The begun progress belonged to this wish;
    // if it stayed, the next would start with it.
    Callback<> onFulfilled{this, [this, type] {
                               ++Data()->fulfilledAnimalsWishes[type];
                               Data()->begunWishes.erase(type);
                               Save();
                           }};
    std::shared_ptr wish = world().Make<Implementations::ResourcesWish>(
        next.resource, next.count, next.reward.jewels, std::move(onFulfilled));
    if (auto begun = Data()->begunWishes.find(type); begun != Data()->begunWishes.end())
        wish->SetProgress(begun->second);
    // Added after the kept progress is restored, so that restoring isn't taken for a change.
    wish->ProgressChanged.Add(this, [this, type](float progress) { KeepProgress(type, progress); });
    loadedWishes.push_back(wish);
    return wish;
}

// Rubbing makes some in every frame: not each is worth a write.
void WishControllerImplementation::KeepProgress(AnimalType type, float progress) {
    constexpr float step = 0.05f;  // less than any single throw
    // A new entry starts at 0. From a kept 0.30, 0.34 is passed over and 0.36 is written.
    auto& kept = Data()->begunWishes[type];
    if (std::abs(progress - kept) < step)
        return;
    kept = progress;
    Save();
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
            // The pool is summed from the counts that Reset has just changed.
            FillResourcePool();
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
    // The counts are built from levels alone. Animals of one type share a count and the highest
    // level wins: 2 and 4 give 4.
    fulfilled.clear();
    if (farm)
        for (auto& animal : farm->GetAnimals(std::vector{Farm::Info::AnimalArchetype::Dog}))
            if (animal.level > 0)
                fulfilled[animal.type] = std::max(fulfilled[animal.type], animal.level);
    Save();
}

}
