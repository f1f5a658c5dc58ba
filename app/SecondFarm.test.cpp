#include "app/TestGame.h"
#include "economy/ResourceInventoryController.h"
#include "farm/view/billboard/BillboardWindow.h"
#include "farm/view/FarmView.h"
#include "farm/view/ui/AnimalCollectionController.h"
#include "farm/view/ui/AnimalCollectionWindow.h"
#include "farm/world/Board.h"
#include "farm/world/FarmHandlers.h"
#include "farm/world/FarmStage.h"
#include "framework/persistence/TestSaves.h"
#include <gmock/gmock.h>

namespace Bramblewick::Farm {
namespace {

using Info::AnimalType, Info::BuildingType;

// Developers travel to the island, whose pictures and scene come in a bundle. PICTURES=FOLDER keeps pictures.
struct SecondFarm : testing::Test {
    const char* pictures = std::getenv("PICTURES");
    Lodestar::TestFolder folder;
    std::unique_ptr<TestGame> game;

    void SetUp() override { Start(); }
    void TearDown() override { EXPECT_THAT(game->errors, testing::IsEmpty()); }
    void Start() {
        Lodestar::Kill(game);
        game = std::make_unique<TestGame>(
            TestSetup{.dataFolder = folder.path, .width = pictures ? 1080 : 360, .height = pictures ? 1920 : 640});
        game->Picture().drawToWindow = false;
        ASSERT_TRUE(game->OpenContent());
        game->core.CreateCore();
    }
    template <class T> T& Farm() { return game->core.DiContainer().Resolve<T>("MyFarm"); }
    void Stars(int count) { game->Get<Inventories::ResourceInventoryController>().Set(Wishes::Resource::Star, count); }
    void Arrive(FarmId farm) {
        Farm<MyFarmLoader>().LoadFarm(farm);
        game->Run(4);
        auto* view = game->world.scenes.FindComponent<FarmView>();
        ASSERT_TRUE(view && view->IsLoaded());
        ASSERT_EQ(Farm<MyFarmLoader>().CurrentFarm(), Engine::ToText(farm));
    }
    std::size_t Draw(const char* name = nullptr) {
        auto& graphics = game->Picture();
        graphics.drawToWindow = true;
        game->Run(0.3);
        if (pictures && name)
            graphics.Screenshot().Save(std::string(pictures) + "/" + name + ".png");
        graphics.drawToWindow = false;
        return graphics.Statistics().textureBytes;
    }
    std::vector<AnimalType> Kinds() {
        std::vector<AnimalType> kinds;
        for (auto* animal : Farm<FarmControllerAnimalHandler>().FarmAnimals())
            kinds.push_back(animal->Info().Type);
        return kinds;
    }
};

TEST_F(SecondFarm, GrowsAndIsKeptApartFromTheFirst) {
    Arrive(FarmId::TropicalFarm);
    Draw("island");
    Stars(8);
    ASSERT_TRUE(Farm<FarmControllerBlockerHandler>().TryToRemoveBlocker(BuildingType::Tropical_Blocker_0));
    game->Run(8);
    Draw("island_open");
    std::vector<AnimalType> five{AnimalType::Duckbill_1, AnimalType::Duckbill_2, AnimalType::Duckbill_3,
        AnimalType::Duckbill_4, AnimalType::Duckbill_5};
    auto& animals = Farm<FarmControllerAnimalHandler>();
    for (auto type : five) {
        ASSERT_TRUE(animals.HasFreeSpaceForNewAnimal());
        Info::AnimalInfo info;
        info.Type = type;
        info.SpawnLocation = "TropicalFarm";
        ASSERT_TRUE(animals.AddAnimal(info));
    }
    EXPECT_FALSE(animals.HasFreeSpaceForNewAnimal());
    for (int i = 0; i < 5; ++i) {
        auto* animal = animals.FarmAnimals().at(std::size_t(i));
        for (int level = 0; level < (i + 2) % 3; ++level)
            animal->CompleteWish();
        if (animal->IsFullyUpgraded())
            animal->SetAccessory("hat");
    }
    for (int level = 1; level <= 3; ++level) {
        auto& upgrades = Farm<UpgradeBuildingHandler>();
        Stars(20);
        auto* offer = upgrades.GetBuilding(BuildingType::Tropical_Zone_0_Unlocked, level);
        ASSERT_TRUE(offer && upgrades.TryUpgrade(*offer)) << level;
        game->Run(4);
    }

    Start();
    EXPECT_EQ(Farm<MyFarmLoader>().CurrentFarm(), "TropicalFarm") << "the game begins where it was left";
    EXPECT_EQ(Kinds(), five);
    EXPECT_TRUE(Farm<UpgradeBuildingHandler>().IsAlreadyUpgrade(BuildingType::Tropical_Zone_0_Unlocked, 3));
    Arrive(FarmId::Farm);
    EXPECT_THAT(Kinds(), testing::IsEmpty());
    Arrive(FarmId::TropicalFarm);
    EXPECT_EQ(Kinds(), five);
    Draw("island_full");
}

TEST_F(SecondFarm, HasMoreTasksThanTheBoardHasRowsAndShowsTheLastOne) {
    Arrive(FarmId::TropicalFarm);
    Stars(8);
    ASSERT_TRUE(Farm<FarmControllerBlockerHandler>().TryToRemoveBlocker(BuildingType::Tropical_Blocker_0));
    game->Run(8);
    for (int type = int(AnimalType::Duckbill_1); type <= int(AnimalType::Duckbill_5); ++type) {
        Info::AnimalInfo info;
        info.Type = AnimalType(type);
        info.Level = 2;
        info.SpawnLocation = "TropicalFarm";
        ASSERT_TRUE(Farm<FarmControllerAnimalHandler>().AddAnimal(info));
    }
    Start();
    Arrive(FarmId::TropicalFarm);
    auto& board = game->core.DiContainer().Resolve<Billboard::BillboardControllerHandler>();
    Billboard::BillboardWindow* window = nullptr;
    for (int look = 0; look < 2; ++look) {  // the first one still shows what was done
        if (window)
            window->Cancel();
        game->Run(4);
        board.ShowBillboardWindow();
        game->Run(4);
        ASSERT_TRUE(window = game->world.scenes.FindComponent<Billboard::BillboardWindow>());
    }
    EXPECT_TRUE(window->TaskOf("tropical_zone_0_unlocked"));
}

TEST_F(SecondFarm, HasABookOfItsOwnAnimals) {
    Arrive(FarmId::TropicalFarm);
    auto& animals = Farm<FarmControllerAnimalHandler>();
    Info::AnimalInfo info;
    info.Type = AnimalType::Duckbill_1;
    info.SpawnLocation = "TropicalFarm";
    animals.AddAnimal(info);
    animals.FarmAnimals().at(0)->CompleteWish();
    animals.FarmAnimals().at(0)->CompleteWish();
    Arrive(FarmId::Farm);
    Start();
    Arrive(FarmId::TropicalFarm);
    game->Get<AnimalCollection::AnimalCollectionController>().ShowWindow();
    game->Run(3);
    auto* window = game->world.scenes.FindComponent<AnimalCollection::AnimalCollectionWindow>();
    ASSERT_TRUE(window);
    auto* icons = window->object().FindChild("Panel/List/Content/*/Animals");
    EXPECT_EQ(icons->FindChild("Animal0")->GetComponent<Image>()->saturation, 1);
    EXPECT_EQ(icons->FindChild("Animal1")->GetComponent<Image>()->saturation, 0);
}

TEST_F(SecondFarm, HoldsPicturesOnlyWhereTheyAreShown) {
    for (int i = 0; i < 3; ++i) {
        Arrive(FarmId::TropicalFarm);
        EXPECT_LE(Draw(), 150'000'000u);
        EXPECT_THAT(game->Picture().DescribeTextures(), testing::Not(testing::HasSubstr("farm/barn")));
        Arrive(FarmId::Farm);
        EXPECT_LE(Draw(), 150'000'000u);
        EXPECT_THAT(game->Picture().DescribeTextures(), testing::Not(testing::HasSubstr("tropical/")));
    }
}

}
}
