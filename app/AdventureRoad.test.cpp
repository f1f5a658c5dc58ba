#include "economy/ResourceInventoryController.h"
#include "economy/SagaModificator.h"
#include "events/adventure/AdventureShop.h"
#include "events/TestSchedule.h"
#include "farm/objects/animals/AnimalView.h"
#include "farm/view/FarmView.h"
#include "framework/persistence/TestSaves.h"
#include "services/ButtonBackController.h"
#include <gmock/gmock.h>

namespace Bramblewick::Events {
namespace {

using Farm::Info::AnimalType;

constexpr Engine::Vec2 tool{540, 221};

// The whole game during a winter adventure, with one finger.
struct AdventureRoad : testing::Test {
    Lodestar::TestFolder folder;
    TestSchedule schedule;
    std::optional<EventRoad> road;
    int shot = 0;

    void Start() {
        if (road)
            EXPECT_THAT(road->errors, testing::IsEmpty());
        road.reset();
        road.emplace(schedule, folder.path);
    }
    void TearDown() override { EXPECT_THAT(road->errors, testing::IsEmpty()); }
    void Look(const std::string& name) { road->Look(std::to_string(10 + shot++) + "-" + name); }
    void GoHome() {
        road->world.scenes.Load("Farm");
        road->WaitFor("Farm");
        TestRoad::SkipLessons(*road->world.scenes.Roots().front());
        do
            road->Rest();
        while (road->Get<UiManager>().HasActiveDialogs());
    }
    Farm::FarmView& Home() { return *road->world.scenes.FindComponent<Farm::FarmView>(); }
    void Tap(Farm::AnimalView& animal) {
        auto at = Engine::Camera::Main(road->world)->WorldToScreen(animal.object().ToWorld({0, 0.6f, 0}));
        road->TapAt({at.x, at.y});
        road->Pass(1.5);
    }
};

TEST_F(AdventureRoad, AWinterAnimalGrowsByCareAlone) {
    Start();
    road->Get<SagaLevelEditorLoader>().GoToMatch3LevelWithoutSavingState(18);
    GoHome();
    road->Get<ResourceInventoryController>().Set(Wishes::Resource::SnowAdventureButton, 50);
    for (auto* animal : road->Get<AdventureShopInfo>().Animals())
        EXPECT_TRUE(animal->TryBuy());
    Start();
    GoHome();
    Look("three new animals");
    EXPECT_EQ(road->Get<ResourceInventoryController>().Stars(), 0);
    auto& cow = *Home().GetAnimalByType(AnimalType::Cow_Event);
    for (int level = 0; level < 2; ++level) {
        for (int i = 0; i < 5 && !cow.IsZoomed(); ++i)
            Tap(cow);
        road->Pass(2);
        Look("care");
        for (int i = 0; i < 40 && cow.Info().Level == level; ++i) {  // thrown carrots, then a comb
            road->Finger(Engine::PointerPhase::Down, tool);
            for (int j = 0; j < 20 && level; ++j)
                road->Finger(Engine::PointerPhase::Move, {540 + 150 * std::sin(j), 960 + 150 * std::cos(j)});
            road->Finger(Engine::PointerPhase::Up, level ? Engine::Vec2(540, 960) : tool);
            road->Pass(0.3);
        }
        EXPECT_EQ(cow.Info().Level, level + 1);
        road->Pass(6);
        Look("grown");
        road->Get<ButtonBackController>().TryProcessEscapeActions();
        road->Pass(6);
        Look("back");
    }
}

}
}
