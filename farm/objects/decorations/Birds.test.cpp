#include "farm/objects/decorations/Birds.h"
#include "app/TestGame.h"
#include "engine/render/Camera.h"
#include <gtest/gtest.h>

namespace Bramblewick::Farm::MapObjects::Decorations::Birds {
namespace {

struct Lands : FarmControllerAreaHandler {
    std::vector<std::string> open{"Main", "Pond", "Yard"};
    std::string visible = "Main";
    std::string LastUnlockedFarmArea() const override { return open.back(); }
    std::string CurrentVisibleFarmArea() const override { return visible; }
    void SetCurrentVisibleFarmArea(const std::string& area) override { visible = area; }
    bool IsAreaUnlocked(const std::string& area) const override { return std::ranges::find(open, area) != open.end(); }
    const std::vector<std::string>& UnlockedAreas() const override { return open; }
    const Settings::FarmArea* GetLessAnimalsToUpgradeArea() const override { return nullptr; }
};

struct BirdsTest : testing::Test {
    Lands lands;
    TestGame game;
    SpotsController* spots = nullptr;
    BirdsController* birds = nullptr;

    void SetUp() override {
        game.core.Mock<FarmControllerAreaHandler>(lands, "MyFarm");
        game.core.CreateCore();
        auto& scenes = game.world.scenes;
        auto* camera = scenes.Create("Camera");
        camera->tag = "MainCamera";
        camera->AddComponent<Engine::Camera>();
        for (int i = 1; i <= 4; ++i)
            Add("Main", i, {i * 3, 1, 0});
        for (int i = 1; i <= 4; ++i)
            Add("Barn", i, {i * 3, 1, 9});
        for (int i = 1; i <= 2; ++i)
            Add("Yard", i, {i * 3, 1, 20});
        Add("Pond", 1, {0, 0, 30});
        spots = scenes.Create("Spots")->AddComponent<SpotsController>();
        birds = scenes.Create("Birds")->AddComponent<BirdsController>();
        game.Get<MyFarmLoader>("MyFarm").onFarmLoaded();
    }
    Spot* Add(const char* area, int type, Engine::Vec3 position) {
        auto* spot = game.world.scenes.Create("Spot")->AddComponent<Spot>();
        spot->area = area;
        spot->type = SpotType(type);
        spot->object().SetWorldPosition(position);
        return spot;
    }
    Bird& First(const char* area) { return *birds->Birds().at(area).front(); }
    BirdView& View(const Bird& bird) {
        for (auto* view : birds->object().GetComponentsInChildren<BirdView>())
            if (view->object().WorldPosition() == bird.CurrentSpot()->Position())
                return *view;
        throw std::runtime_error("no bird there");
    }
    std::size_t Taken(const char* area) { return spots->GetAllSpots(area).size() - spots->GetFreeSpots(area).size(); }
};

TEST_F(BirdsTest, SitInOpenLandsEachOnASpotOfItsOwn) {
    EXPECT_FALSE(birds->Birds().contains("Barn"));
    EXPECT_EQ(birds->Birds().at("Yard").size(), 1u) << "one spot stays free to fly to";
    EXPECT_EQ(birds->Birds().at("Pond").size(), 1u);
    std::set<std::size_t> counts;
    for (int i = 0; i < 60; ++i) {
        birds->SetBirdsOnSpots();
        counts.insert(birds->Birds().at("Main").size());
        ASSERT_EQ(Taken("Main"), birds->Birds().at("Main").size());
    }
    EXPECT_EQ(counts, (std::set<std::size_t>{1, 2, 3}));
}

TEST_F(BirdsTest, FlyByThemselvesOnlyWhereThePlayerLooks) {
    auto *main = First("Main").CurrentSpot(), *yard = First("Yard").CurrentSpot();
    std::set<Spot*> visited;
    for (int i = 0; i < 60; ++i) {
        game.Run(1);
        EXPECT_EQ(Taken("Main"), birds->Birds().at("Main").size());
        visited.insert(First("Main").CurrentSpot());
    }
    visited.erase(main);
    EXPECT_GE(visited.size(), 1u);
    EXPECT_EQ(First("Yard").CurrentSpot(), yard);
}

TEST_F(BirdsTest, ATapMakesItFlyIfThereIsAPlace) {
    auto& bird = First("Yard");
    auto *from = bird.CurrentSpot(), *to = spots->GetFreeSpots("Yard").at(0);
    View(bird).PointerClick();
    EXPECT_EQ(bird.CurrentState(), Bird::State::Flight);
    game.Run(2);
    EXPECT_EQ(bird.CurrentState(), Bird::State::Static);
    EXPECT_EQ(bird.CurrentSpot(), to);
    EXPECT_TRUE(from->IsFree);
    EXPECT_NO_THROW(View(bird)) << "it sits there";

    auto& lonely = First("Pond");
    View(lonely).PointerClick();
    game.Run(20);
    EXPECT_EQ(lonely.CurrentState(), Bird::State::Static);
}

// Its old picture takes the old spots along, also while the bird is on its way to one.
TEST_F(BirdsTest, MovesToTheNewSpotsOfABuilding) {
    auto& bird = First("Yard");
    View(bird).PointerClick();
    game.Run(0.2);
    for (auto* spot : spots->GetAllSpots("Yard"))
        spot->object().Destroy();
    game.Run(0.05);
    std::set<Spot*> fresh{Add("Yard", 1, {3, 4, 20}), Add("Yard", 2, {6, 4, 20})};
    game.Get<FarmControllerBuildingHandler>("MyFarm").OnBuildingUpgraded("Yard");
    EXPECT_TRUE(fresh.contains(bird.CurrentSpot()));
    EXPECT_EQ(bird.CurrentState(), Bird::State::Static);
    auto* before = bird.CurrentSpot();
    View(bird).PointerClick();
    game.Run(2);
    EXPECT_NE(bird.CurrentSpot(), before);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

}
}
