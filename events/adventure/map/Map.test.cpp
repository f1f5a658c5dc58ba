#include "economy/SagaModificator.h"
#include "engine/assets/Assets.h"
#include "engine/render/Camera.h"
#include "events/adventure/AdventureController.h"
#include "events/adventure/AdventureProgress.h"
#include "events/adventure/AdventureShop.h"
#include "events/adventure/map/BuildingBehaviour.h"
#include "events/adventure/map/LevelPointers.h"
#include "events/adventure/map/WaypointSystem.h"
#include "events/adventure/TestLevels.h"
#include "events/adventure/ui/AdventureHud.h"
#include "events/TestSchedule.h"
#include "farm/objects/buildings/ModelParts.h"
#include "farm/world/FarmHandlers.h"
#include "farm/world/terrain/CameraController.h"
#include "framework/persistence/TestSaves.h"
#include "ui/EventInterceptionOverlay.h"
#include <gtest/gtest.h>

namespace Bramblewick::Events {
namespace {

// The whole game on the adventure's own map, while an event runs.
struct MapRoad : EventRoad {
    MapRoad(TestSchedule& schedule, const std::string& folder, Levels& levels)
        : EventRoad(schedule, folder, [&](Lodestar::Core& core) {
              levels.onStartLevel.Clear();
              core.Mock<Match3::Match3Loader>(levels);
          }) {
        Get<SagaLevelEditorLoader>().GoToMatch3LevelWithoutSavingState(18);
        schedule.UpdateEvents();
    }
    AdventureProgress& progress = Get<AdventureProgress>();

    template <class T> T& Find() { return *world.scenes.FindComponent<T>(); }
    void Enter() {
        Get<AdventureController>("AdventureEvent").LoadScene({});
        WaitFor("AdventureEvent");
        SkipLessons(Find<WaypointSystem>());
    }
    void Leave(bool won) {
        progress.StartLevel();
        WaitFor("Match");
        WaitForTurn();
        if (won)
            Game().DebugWin();
        else {
            PlayMove();
            WaitForTurn();
            Get<Match3::IMatch3Events>().NotifyLevelLose(true);
        }
        WaitFor("AdventureEvent");
    }
    void ExpectPuppiesAt(int level) {
        auto& way = Find<WaypointSystem>();
        auto& point = way.GetWaypointByLevel(level);
        ASSERT_EQ(way.Agents().size(), 5u);
        for (auto* puppy : way.Agents())  // one or the other may run a small round
            EXPECT_LT(glm::distance(puppy->Position(), point.GetLocation()), point.outerRadius + 2.1f) << level;
    }
    int PointersShown() {
        int shown = 0;
        for (auto& stage : Find<LevelPointerProviderBehaviour>().Stages())
            for (auto* pointer : stage.Pointers)
                shown += pointer->object().FindChild("Root")->ActiveInHierarchy();
        return shown;
    }
    bool IsFree() {  // the player may touch everything
        auto* canvas = world.scenes.FindComponent<AdventureCanvas>();
        auto* group = canvas ? canvas->GetComponentInChildren<Engine::CanvasGroup>() : nullptr;
        return (!group || (group->alpha == 1 && group->interactable && group->blocksRaycasts)) &&
            !Find<EventInterceptionOverlay>().IsShowing() && !Find<Farm::Camera::CameraController>().IsLocking();
    }
};

struct AdventureMap : testing::Test {
    Lodestar::TestFolder folder;
    TestSchedule schedule;
    Levels levels;
    std::unique_ptr<MapRoad> road;
    void SetUp() override {
        schedule.current->push_back(schedule.Event(1, "Adventure", 48, "SnowAdventure"));
        road = std::make_unique<MapRoad>(schedule, folder.path, levels);
    }
    void TearDown() override { EXPECT_EQ(road->errors, std::vector<std::string>()); }
};

TEST_F(AdventureMap, PuppiesComeRunningClimbAndRollBack) {
    road->Enter();
    EXPECT_FALSE(road->IsFree());
    for (int second = 0; second < 14 && !road->IsFree(); ++second) {
        road->Look("clip" + std::to_string(second));
        road->Pass(1);
    }
    EXPECT_TRUE(road->IsFree());
    road->ExpectPuppiesAt(1);
    EXPECT_EQ(road->PointersShown(), 5);
    road->Look("start");

    road->Leave(true);
    road->Leave(true);
    road->Pass(4);
    road->ExpectPuppiesAt(3);
    EXPECT_TRUE(road->IsFree());
    road->Look("climbed");

    road->Leave(false);
    road->Pass(1.8);
    road->Look("rolling");
    road->Pass(4);
    road->ExpectPuppiesAt(1);
    EXPECT_TRUE(road->IsFree());
}

TEST_F(AdventureMap, ANewStageIsShownFromAboveAndItsGiftOpened) {
    road->progress.SetVisited(true);
    road->progress.SetProgress(5);
    road->Enter();
    road->Leave(true);
    for (int i = 0; i < 40 && road->PointersShown() < 10; ++i) {
        road->Pass(0.5);
        road->TapAt({540, 1000});  // collects the gifts
        if (i % 4 == 0)
            road->Look("stage" + std::to_string(i));
    }
    EXPECT_EQ(road->PointersShown(), 10);
    road->Until("the flight's end", [&] { return road->IsFree(); }, 10);
    road->Pass(1);
    road->ExpectPuppiesAt(6);
    road->Look("second");
}

TEST_F(AdventureMap, ABoughtAnimalIsNamedAndTheMapComesBack) {
    road->progress.SetVisited(true);
    road->Enter();
    road->Pass(2);
    road->Get<ResourceInventoryController>().Add(Wishes::Resource::SnowAdventureButton, 100);
    auto& farm = road->Get<Farm::FarmControllerAnimalHandler>("MyFarm");
    for (int i = 0; i < 3; ++i) {
        const int level = std::array{1, 6, 16}[std::size_t(i)];  // also behind a wall
        road->progress.SetProgress(level);
        road->Find<WaypointSystem>().MoveAgentsTo(level);
        road->Pass(8);
        ASSERT_TRUE(road->Get<AdventureShopInfo>().Animals()[0]->TryBuy());
        road->Pass(2.5);
        road->Look("named" + std::to_string(i));
        EXPECT_FALSE(road->IsFree());
        road->Tap("/RenamePanel/ChangeNamePanel/Board/ConfirmButton");
        road->Pass(1.5);
        road->Look("happy" + std::to_string(i));
        road->Until("the map", [&] { return road->IsFree(); }, 12);
    }
    EXPECT_NE(farm.AllAnimals().back()->Info().Name, "");
    road->Pass(1.5);
    road->ExpectPuppiesAt(16);
    road->Look("after");
}

TEST_F(AdventureMap, PuppiesMakeRoomForWhoComes) {
    road->progress.SetVisited(true);
    road->Enter();
    auto& way = road->Find<WaypointSystem>();
    const auto place = way.Agents()[0]->Position();
    way.MakeRoom(1, place);
    road->Until("a free place", [&] { return !way.AreAgentsOnTheirWay(); });
    for (auto* puppy : way.Agents())
        EXPECT_GT(glm::distance(puppy->Position(), place), 1.2f);
}

TEST_F(AdventureMap, PuppiesCoverNoNumber) {
    constexpr float digits = 0.75f;  // of their line's height
    road->progress.SetVisited(true);
    road->Enter();
    auto& way = road->Find<WaypointSystem>();
    auto& camera = *Engine::Camera::Main(road->world);
    auto numbers =
        road->Find<LevelPointerProviderBehaviour>().object().GetComponentsInChildren<Engine::TextRenderer>(true);
    ASSERT_EQ(numbers.size(), 20u);
    for (int i = 0; i < 100; ++i) {
        const int level = i % 20 + 1;
        way.MoveAgentsTo(level);
        road->Until("the pack", [&] { return !way.AreAgentsOnTheirWay(); });
        for (auto* puppy : way.Agents())
            for (auto* number : numbers) {
                if (puppy->Position().z > number->object().WorldPosition().z)
                    continue;  // it stands behind
                const auto seen = puppy->GetComponentInChildren<Farm::Figure>()->OnScreen();
                const auto box = number->LocalBounds();
                for (auto corner : {box.min, box.max})
                    EXPECT_FALSE(
                        seen.Contains(Engine::Vec2(camera.WorldToScreen(number->object().ToWorld(corner * digits)))))
                        << number->text << " while " << level << " is next";
            }
    }
}

TEST_F(AdventureMap, APuppyOnItsWayArrivesWhateverElseComesToItsMind) {
    road->progress.SetVisited(true);
    road->Enter();
    road->Pass(1);
    auto& puppy = *road->Find<WaypointSystem>().Agents().front();
    auto& animator = *puppy.GetComponentInChildren<Engine::Animator>();
    const Engine::Vec3 there{0, 0, 15};  // several leaps
    puppy.MoveTo(there, 0.1f);
    road->Pass(0.7);
    puppy.RunAround();
    EXPECT_TRUE(puppy.IsOnItsWay());
    road->Until("the last leap", [&] { return !puppy.IsOnItsWay(); }, 5);
    EXPECT_EQ(puppy.Position(), there);

    puppy.RollbackWithPath({puppy.Position(), {3, 0, 5}, {0, 0, 0}});
    road->Pass(1);
    EXPECT_TRUE(animator.GetBool("Roll"));
    puppy.PlaceTo({1, 0, 1});  // taken away in the middle
    road->Pass(1);
    EXPECT_FALSE(animator.GetBool("Roll"));
    EXPECT_EQ(puppy.Position(), Engine::Vec3(1, 0, 1));
}

TEST_F(AdventureMap, PuppiesRollStraightBackAndWearWhatTheEventAsksFor) {
    road->progress.SetVisited(true);
    road->progress.SetProgress(4);
    road->Enter();
    road->Pass(1);
    auto& way = road->Find<WaypointSystem>();
    way.RollAgentsBackTo(1);
    road->Until("the way back", [&] { return !way.AreAgentsOnTheirWay(); }, 5);
    road->ExpectPuppiesAt(1);

    auto& puppy = way.Agents().front()->object();
    auto& wardrobe = *puppy.AddComponent<Farm::MapObjects::Buildings::DogAccessories>();
    for (auto* name : {"Storeroom", "Adventure"}) {
        auto* thing = road->world.scenes.Create(name, &puppy);
        thing->SetActive(false);
        auto& entry = wardrobe.accessories.emplace_back();
        entry.Name = name;
        entry.Objects.emplace_back(&wardrobe).SetPath(name);
    }
    way.ApplyAccessories();
    EXPECT_TRUE(puppy.FindChild("Adventure")->ActiveInHierarchy());
    EXPECT_FALSE(puppy.FindChild("Storeroom")->ActiveInHierarchy());
}

TEST_F(AdventureMap, AStageWithoutItsFlightIsShownAtOnce) {
    road->progress.SetVisited(true);
    road->progress.SetProgress(5);
    road->Enter();
    road->Leave(true);
    road->Find<Farm::Camera::CameraController>().cinematicPaths.clear();
    for (int i = 0; i < 20 && road->PointersShown() < 10; ++i) {
        road->Pass(0.5);
        road->TapAt({540, 1000});
    }
    EXPECT_EQ(road->PointersShown(), 10);
    road->Pass(0.5);
    EXPECT_TRUE(road->IsFree());
    EXPECT_TRUE(road->Logged("There is no camera path"));
}

TEST_F(AdventureMap, LevelsOfAStagePopUpOneByOneAndItsPrintsOnItsFirstDay) {
    road->progress.SetVisited(true);
    road->progress.SetProgress(11);
    road->Enter();
    auto& pointers = road->Find<LevelPointerProviderBehaviour>();
    EXPECT_EQ(road->PointersShown(), 15);
    auto popsUp = [&](int stage) {
        EXPECT_TRUE(pointers.Stages()[std::size_t(stage)].Steps->object().ActiveInHierarchy());
        return pointers.Stages()[std::size_t(stage)].Steps->CurrentState() == Engine::NameHash("pawsteps_popup");
    };
    EXPECT_TRUE(!popsUp(0) && !popsUp(1) && popsUp(2));

    for (auto* pointer : pointers.Stages()[1].Pointers)
        pointer->SetEnabled(false);
    pointers.ShowStageWithAnim(1, 10);
    for (int shown = 11; shown <= 15; ++shown) {
        road->Pass(0.1);
        EXPECT_EQ(road->PointersShown(), shown);
        road->Pass(1.9);
    }
    pointers.ShowStageWithAnim(7, 1);  // there is none
}

TEST_F(AdventureMap, ATapOnAHouseLeadsThereAndADragOnItMovesTheMap) {
    road->progress.SetVisited(true);
    road->progress.SetProgress(5);
    road->Enter();
    road->Pass(1);
    auto& camera = road->Find<Farm::Camera::CameraController>();
    auto& house = road->Find<BuildingBehaviour>().object();
    auto onScreen = [&] {
        return Engine::Vec2(
            Engine::Camera::Main(road->world)->WorldToScreen(house.WorldPosition() + Engine::Vec3(0, 1, 0)));
    };
    auto before = camera.PointCameraLooksAt();
    const auto at = onScreen();
    road->Finger(Engine::PointerPhase::Down, at);
    for (int i = 1; i <= 10; ++i)
        road->Finger(Engine::PointerPhase::Move, at + Engine::Vec2(0, 20 * i));
    road->Pass(0.5);
    road->Finger(Engine::PointerPhase::Up, at + Engine::Vec2(0, 200));
    road->Pass(1.5);
    EXPECT_LT(camera.PointCameraLooksAt().z, before.z - 1);
    EXPECT_GT(glm::distance(camera.PointCameraLooksAt(), house.WorldPosition()), 4);

    road->TapAt(onScreen());
    road->Pass(1.5);
    EXPECT_LT(glm::distance(camera.PointCameraLooksAt(), house.WorldPosition()), 2.6f);
    road->Look("house");
}

TEST_F(AdventureMap, ItsPicturesGoWithIt) {
    road->progress.SetVisited(true);
    auto isThere = [&] {
        return std::ranges::any_of(road->world.FindService<Engine::Assets>()->Textures(),
            [](auto& texture) { return texture->name.find("event/adventure") != std::string::npos; });
    };
    road->Enter();
    EXPECT_TRUE(isThere());
    road->Get<Farm::MyFarmLoader>("MyFarm").LoadMyFarm();
    road->WaitFor("Farm");
    road->Pass(1);
    EXPECT_FALSE(isThere());
}

}
}
