#pragma once
#include "farm/care/WishesSequence.h"
#include "farm/world/Wish.h"
#include "framework/core/Offered.h"
#include "framework/link/Migrations.h"
#include "framework/persistence/DataController.h"

namespace Bramblewick::Farm {
class FarmControllerMigrationHandler;
}

namespace Bramblewick::Wishes {

namespace Implementations {
class ResourcesWish;
}

struct WishControllerState {
    std::map<Farm::Info::AnimalType, std::int32_t> fulfilledAnimalsWishes;  // how many of each kind; absent: none
    std::map<Farm::Info::AnimalType, float> begunWishes;  // how far the present one has been played, 0 to 1
    REFLECT(fulfilledAnimalsWishes, begunWishes)
};

// Tells each animal what it wants next, and remembers what it has got.
class WishControllerImplementation : public DataController<WishControllerState>, public WishController {
public:
    const char* componentName() const override { return "wishController"; }
    void OnInjected() override;

    std::shared_ptr<Wish> GetWishOfAnimal(Farm::Info::AnimalType type) override;
    std::vector<Resource> GetAllWishResources(Farm::Info::AnimalType type) const override;
    const ActiveWishInfo* ActiveWish() const override { return &activeWishData; }
    // The stars that all open wishes cost together, by what is wished for; as of the start of the game.
    const std::map<Resource, std::int32_t>& ResourcePool() const { return resourcePool; }

protected:
    void Init() override;

private:
    using Prototypes = WishesSequence::Prototypes;
    Prototypes OpenWishes(Farm::Info::AnimalType type) const;  // in their order
    void FillResourcePool();
    void KeepProgress(Farm::Info::AnimalType type, float progress);
    void AddMigrations();
    void TakeOverLevels();

    Dependency<WishesSequence> sequence{this};
    Dependency<MigrationEvents> migrationEvents{this};
    Offered<Farm::FarmControllerMigrationHandler> farm{this, "MyFarm"};
    ActiveWishInfo activeWishData;
    std::map<Resource, std::int32_t> resourcePool;
    std::vector<std::shared_ptr<Implementations::ResourcesWish>> loadedWishes;  // of this scene
};

}
