/*
 * Tests the farm through a real game that has no scene, then plays the farm's economy by the
 * numbers of its tables. The fixture keeps one save folder for the whole test while Start replaces
 * the game in it, so what a test finds after a second Start has come from the save. Old saves are
 * imitated by changing or replacing the stored data and raising the migration events by hand. The
 * last test needs no controller: it reads prices and rewards and spends the stars level by level,
 * under different tastes.
 */
#include "app/TestGame.h"
#include "content/AssetLookup.h"
#include "economy/ResourceInventoryController.h"
#include "economy/SagaModificator.h"
#include "farm/world/FarmController.h"
#include "framework/persistence/TestSaves.h"
#include "match3/flow/RewardSettings.h"
#include <gmock/gmock.h>

namespace Bramblewick::Farm {
namespace {

using testing::ElementsAre;

// The real game with its real tables, without a scene: what others would show happens at once.
class FarmTest : public testing::Test {
protected:
    // Declared before the game so that it is destroyed after it: the game still has its folder
    // while it shuts down.
    Lodestar::TestFolder folder;
    std::optional<TestGame> game;
    FarmController* farm = nullptr;
    Inventories::ResourceInventoryController* goods = nullptr;

    void SetUp() override { Start(); }
    void Start() {
        // The running game ends before the next one opens the same folder. Both pointers below are
        // set again for the new game, and whatever else a test has kept, such as an animal's
        // controller, must be fetched again too.
        Lodestar::Kill(game);
        game.emplace(TestSetup{.dataFolder = folder.path});
        game->core.CreateCore();
        farm = &game->Get<FarmController>("MyFarm");
        goods = &game->Get<Inventories::ResourceInventoryController>();
    }
    void Stars(int count) { goods->Set(Wishes::Resource::Star, count); }
    // Id and Name stay unset, because AddAnimal gives both. The spawn location is the key under
    // which the farm's record is looked up.
    Info::AnimalInfo New(Info::AnimalType type) {
        Info::AnimalInfo animal;
        animal.Type = type;
        animal.SpawnLocation = "Farm";
        return animal;
    }
    // Raises the three phases in their order for one step, without asking whether it has run
    // already, so a test can repeat a step.
    void Migrate(const std::string& id) {
        auto& events = game->core.DiContainer().Resolve<MigrationEvents>();
        for (auto* event : {&events.onMigrationBeforeStart, &events.onMigrationStart, &events.onMigrationComplete})
            (*event)(id);
    }
    // Looks in the saved records, not among the controllers. The pointer leads into the farm's own
    // list and ends with the record; null means that no such animal is recorded.
    Info::AnimalState* Saved(Info::AnimalType type) {
        auto& animals = farm->Data()->farms.at("Farm").animals;
        auto found = std::ranges::find(animals, type, &Info::AnimalState::Type);
        return found == animals.end() ? nullptr : &*found;
    }
    std::vector<int> Ids() {
        std::vector<int> ids;
        for (auto* animal : farm->AllAnimals())
            ids.push_back(animal->Info().Id);
        return ids;
    }
};

// The price is 3 stars. Without a stage the removal, the payment and the new buildings are done
// before TryToRemoveBlocker returns, so the results can be checked on the next line.
TEST_F(FarmTest, LandIsOpenedInOneStroke) {
    Stars(3);
    EXPECT_FALSE(farm->TryToRemoveBlocker(Info::BuildingType::Blocker_0)) << "an animal must live here first";
    ASSERT_TRUE(farm->AddAnimal(New(Info::AnimalType::Pig_Orange)));
    EXPECT_EQ(farm->LastUnlockedFarmArea(), "Yard");
    EXPECT_TRUE(farm->TryToRemoveBlocker(Info::BuildingType::Blocker_0));
    EXPECT_EQ(goods->Stars(), 0);
    EXPECT_EQ(farm->LastUnlockedFarmArea(), "Main");
    EXPECT_FALSE(farm->TryToRemoveBlocker(Info::BuildingType::Blocker_0)) << "twice";
    Start();
    EXPECT_EQ(goods->Stars(), 0);
    EXPECT_THAT(farm->UnlockedAreas(), ElementsAre("Yard", "Main"));
    EXPECT_FALSE(farm->IsBlocker(Info::BuildingType::Blocker_0));
    // Level 0 is enough for this check, so it asks only whether the replacement building was
    // saved.
    EXPECT_TRUE(farm->IsAlreadyUpgrade(Info::BuildingType::Zone_1_Unlocked, 0)) << "the farmhouse stands";
}

TEST_F(FarmTest, AnimalsKeepWhatTheyAre) {
    farm->AddAnimal(New(Info::AnimalType::Pig_Orange));
    auto* pig = farm->FarmAnimals().at(0);
    pig->SetName("Big Ben");
    // The level goes from 0 to 1 to 2 and stays there at the third call. The returned number is
    // the wishMoney setting, the same for each call; the level itself is checked after the
    // restart.
    pig->CompleteWish();
    pig->CompleteWish();
    EXPECT_EQ(pig->CompleteWish(), 0) << "a third time changes nothing";
    pig->SetAccessory("hat");
    auto ids = Ids();
    Start();
    pig = farm->FarmAnimals().at(0);
    EXPECT_EQ(pig->Info().Name, "Big Ben");
    EXPECT_EQ(pig->Info().Level, 2);
    EXPECT_THAT(pig->Info().PurchasedAccessories, ElementsAre("hat"));
    EXPECT_EQ(Ids(), ids);
    auto nowhere = New(Info::AnimalType::Cow_Pink);
    nowhere.SpawnLocation = "TropicalFarm";
    EXPECT_FALSE(farm->AddAnimal(nowhere)) << "the player has never been there";
}

// Of a save whose blocker is gone although its land is closed: it could never be opened.
TEST_F(FarmTest, ClosedLandHasItsBlocker) {
    farm->Data()->farms.at("Farm").buildings.remove_if(
        [](auto& building) { return building.Type == Info::BuildingType::Blocker_3; });
    farm->Save();
    Start();
    EXPECT_TRUE(std::ranges::any_of(
        farm->Buildings(), [](auto* building) { return building->State().Type == Info::BuildingType::Blocker_3; }));
}

// A save of the time before lands had prices: the farm is built again from the levels that were won.
TEST_F(FarmTest, OldFarmIsRebuiltFromTheSaga) {
    farm->AddAnimal(New(Info::AnimalType::Pig_Orange));
    farm->FarmAnimals().at(0)->SetName("Truffle");
    auto& core = game->core;
    core.DiContainer().Resolve<SagaLevelEditorLoader>().GoToMatch3LevelWithoutSavingState(20);
    Migrate("Migration_1_4_1");
    // 19 stars: the pig with both its wishes 7, the farmhouse's land 3, its first animal 6, the second 2; one is left.
    EXPECT_THAT(farm->UnlockedAreas(), ElementsAre("Yard", "Main"));
    EXPECT_EQ(goods->Stars(), 1);
    Start();
    EXPECT_EQ(farm->FarmAnimals().at(0)->Info().Name, "Truffle");
    EXPECT_EQ(farm->FarmAnimals().size(), 3u);
}

// The farmhouse and its garden are improved together, also by levels that were won long ago.
TEST_F(FarmTest, RebuiltHousesKeepStep) {
    game->core.DiContainer().Resolve<SagaLevelEditorLoader>().GoToMatch3LevelWithoutSavingState(26);
    Migrate("Migration_1_4_1");
    // Level and skin are compared as one pair, so houses of equal level with different pictures
    // fail too. A missing building makes at() throw, which also fails the test.
    std::map<Info::BuildingType, std::pair<int, std::string>> levels;
    for (auto& building : farm->Data()->farms.at("Farm").buildings)
        levels[building.Type] = {building.Level, building.Skin};
    EXPECT_GT(levels.at(Info::BuildingType::Zone_1_Unlocked).first, 0);
    EXPECT_EQ(levels.at(Info::BuildingType::House), levels.at(Info::BuildingType::Zone_1_Unlocked));
}

// Once there was one farm, without dogs, and two colours were mixed up. A step that is repeated, after a kill between
// it and its record, changes nothing more.
TEST_F(FarmTest, SavesOfTheFirstVersionsAreBroughtUpToDate) {
    game->Get<Lodestar::CloudStorage>().PutSerialized("farm",
        R"({"state":{"name":"Old","nextAnimalId":9,"nextBuildingId":20,"unlockedAreas":["Yard","Main"],)"
        R"("buildings":[{"Type":"PuppyHouse","Id":3}],)"
        R"("animals":[{"Id":5,"Type":"Pig_Orange","Name":"Truffle"},{"Id":6,"Type":"Horse_Red","Name":"Red"}]}})");
    for (auto* id : {"Migration_1_4_0", "Migration_1_4_0", "Migration_1_4_3", "Migration_1_4_3", "Migration_1_4_3_1",
             "Migration_1_4_3_2"})
        Migrate(id);
    Start();
    EXPECT_EQ(farm->CurrentFarm(), "Farm");
    EXPECT_THAT(farm->UnlockedAreas(), ElementsAre("Yard", "Main"));
    // Two old animals and two dogs. Dogs added once more by the repeated steps would make it more
    // than four.
    EXPECT_EQ(farm->AllAnimals().size(), 4u);
    EXPECT_EQ(farm->FarmAnimals().size(), 2u) << "dogs don't count";
    ASSERT_TRUE(Saved(Info::AnimalType::Dog_Big) && Saved(Info::AnimalType::Pig_BeigeAndOrange));
    EXPECT_EQ(Saved(Info::AnimalType::Dog_Big)->Name, "Biscuit");
    EXPECT_EQ(Saved(Info::AnimalType::Pig_BeigeAndOrange)->Name, "Truffle");
    EXPECT_TRUE(Saved(Info::AnimalType::Horse_Brown));
    auto ids = Ids();
    // adjacent_find compares neighbours only, so equal ids must first be brought side by side.
    std::ranges::sort(ids);
    EXPECT_EQ(std::ranges::adjacent_find(ids), ids.end());
    EXPECT_FALSE(std::ranges::any_of(
        farm->Buildings(), [](auto* building) { return building->State().Type == Info::BuildingType::PuppyHouse; }));
}

TEST_F(FarmTest, FarmWithoutASceneIsNotEntered) {
    farm->LoadFarm(FarmId::TropicalFarm);
    EXPECT_EQ(farm->CurrentFarm(), "Farm") << "the save would lead nowhere";
}

struct WishRow {
    Info::AnimalType animal{};
    std::string resource;
    std::int32_t count = 0, level = 0;
    std::map<std::string, std::int32_t> reward;
    REFLECT(animal, resource, count, level, reward)
};
struct WishRows {
    std::vector<WishRow> resourceWishes;
    REFLECT(resourceWishes)
};

// Plays the farm's economy from the first star to the last: whatever the player chooses, each won level leaves him
// something to do.
TEST(FarmBalance, AlwaysATaskAfterALevel) {
    TestGame game;
    game.core.CreateCore();
    auto& lookup = AssetLookup::Of(game.world);
    auto farm = lookup.ResourceLoad<Settings::FarmSettings>("GameDesign/Farm");
    auto shop = lookup.ResourceLoad<Settings::FarmShopSettings>("GameDesign/FarmShop");
    auto buildings = lookup.ResourceLoad<Settings::FarmBuildingSettings>("Graphics/FarmBuildings");
    auto upgrades = lookup.ResourceLoad<Settings::UpgradeBuildingSettings>("GameDesign/UpgradeBuildingsSettings");
    auto wishes = lookup.ResourceLoad<WishRows>("Wishes/WishesSequence");
    auto rewards = lookup.ResourceLoad<Bramblewick::Wishes::Rewards::RewardSettings>("Wishes/RewardSettings");
    ASSERT_TRUE(farm && shop);
    ASSERT_TRUE(buildings && upgrades);
    ASSERT_TRUE(wishes && rewards);

    enum Taste { Cheapest, Dearest, Random };
    for (int run = 0; run < 52; ++run) {
        // Run 0 buys the cheapest, run 1 the dearest, runs 2 to 51 pick at random. The seed
        // follows from the run, so a reported run can be repeated.
        const auto taste = run < 2 ? Taste(run) : Random;
        Engine::Random random(std::uint64_t(run) + 1);
        int stars = 0;
        std::size_t land = 0, animal = 0, all = 0;
        // The first number of a row is the step that can be bought now; those behind it wait for
        // it.
        std::vector<std::vector<int>> tasks;  // of the present land: what is left of each row of steps
        auto open = [&] {
            auto& area = farm->farms[0].areas[land];
            for (int i = 0; i < area.animalCount; ++i, ++animal) {
                // The arguments mean one element of that price: a price of 6 gives {6}, and the
                // wishes follow in the table's order. The index animal runs on from land to land.
                auto& steps = tasks.emplace_back(1, shop->animals[animal].Cost);
                for (auto& wish : wishes->resourceWishes)
                    if (wish.animal == shop->animals[animal].Type)
                        steps.push_back(wish.count);
            }
            auto main = buildings->GetBuildingData(area.BlockerBuildingID).ReplacementBuildings.at(0).buildingKey;
            if (auto* levels = upgrades->GetBuildingData(main)) {
                auto& steps = tasks.emplace_back();
                for (auto& level : levels->Levels)
                    steps.push_back(level.Cost);
            }
            for (auto& steps : tasks)
                all += steps.size();
        };
        open();
        int level = 1, done = 0;
        for (; level <= 60; ++level) {
            stars += rewards->GetRewardForOrder(level).rewardCount;
            int before = done;
            while (true) {
                // Finished rows go before pointers into tasks are taken, since erasing moves the
                // rows.
                std::erase_if(tasks, [](auto& steps) { return steps.empty(); });
                if (tasks.empty() && land + 1 == farm->farms[0].areas.size())
                    break;
                // Nothing is left in this land, so the only task is the way into the next. Its
                // price is kept negative as a mark, which needs a price above zero.
                if (tasks.empty())
                    tasks.push_back({-farm->farms[0].areas[land + 1].UnlockPrice});
                // With 5 stars and the rows {3, 4}, {6} and {2}, the first and the last can be
                // paid. The cheapest taste takes 2, then 3, and has no stars left: two tasks done.
                std::vector<std::vector<int>*> can;
                for (auto& steps : tasks)
                    if (std::abs(steps[0]) <= stars)
                        can.push_back(&steps);
                if (can.empty())
                    break;
                std::ranges::sort(can, {}, [](auto* steps) { return (*steps)[0]; });
                auto& next = *(taste == Cheapest ? can.front() : taste == Dearest ? can.back() : random.Pick(can));
                stars -= std::abs(next[0]);
                ++done;
                if (next[0] < 0) {
                    // Drops the entry row, so that open adds only the new land's steps to the
                    // total. next refers into tasks and must not be used after this.
                    tasks.clear();
                    ++land;
                    open();
                } else {
                    next.erase(next.begin());
                }
            }
            // Unspent stars carry over, so a level counts as idle only if the whole saving could
            // buy nothing.
            ASSERT_GT(done, before) << "nothing to do after level " << level << ", run " << run;
            if (tasks.empty())
                break;
        }
        EXPECT_EQ(land, 8u) << "run " << run;
        EXPECT_TRUE(tasks.empty()) << "run " << run;
        EXPECT_EQ(std::size_t(done), all + land) << "each task once, and the way into each land";
        // The loop stops at the level that paid for the last task; if none does, it runs out at 61
        // and the check for empty tasks fails instead.
        EXPECT_GE(level, 58) << "finished long before the last level, run " << run;
    }
}

}
}
