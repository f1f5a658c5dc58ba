#include "economy/SagaModificator.h"
#include "engine/assets/Assets.h"
#include "events/adventure/ui/AdventureWindows.h"
#include "events/adventure/ui/GoToAdventurePanel.h"
#include "events/EventsController.h"
#include "events/TestSchedule.h"
#include "framework/persistence/TestSaves.h"
#include "services/NetworkConnection.h"
#include <gtest/gtest.h>

namespace Bramblewick::Events {
namespace {

// Whatever the player does with the window that leads into the adventure, and whatever happens to the event
// meanwhile: who has opened it hears once that it is over.
struct WayOut {
    const char* name;
    void (*take)(EventRoad& road, TestSchedule& schedule);
    bool leadsIn = false;
    bool whileItOpens = false;
};

void End(TestSchedule& schedule) {
    schedule.now = schedule.now + std::chrono::hours(2);
    schedule.current->clear();
    schedule.UpdateEvents();
}
void Go(EventRoad& road) { road.TapIn("GoToAdventureWindow", "Panel/MainButton/Face"); }

const WayOut waysOut[] = {
    {"submit", [](EventRoad& road, TestSchedule&) { Go(road); }, true},
    {"close", [](EventRoad& road, TestSchedule&) { road.TapIn("GoToAdventureWindow", "Panel/Close"); }},
    {"the event ends", [](EventRoad&, TestSchedule& schedule) { End(schedule); }},
    {"the event ends while the window still opens", [](EventRoad&, TestSchedule& schedule) { End(schedule); }, false,
        true},
    {"the event ends just after the tap",
        [](EventRoad& road, TestSchedule& schedule) {
            Go(road);
            End(schedule);
        },
        true},
};

TEST(AdventureEntry, EachWayOutOfTheWindowIsHeardOnce) {
    for (auto& way : waysOut) {
        SCOPED_TRACE(way.name);
        Lodestar::TestFolder folder;
        TestSchedule schedule;
        EventRoad road(schedule, folder.path, [&](Lodestar::Core& core) {
            Engine::MakeFolder(folder.path + "/scenes");
            Engine::WriteFile(folder.path + "/scenes/AdventureEvent.json",
                R"({"objects": [{"name": "Windows", "tag": "ContainerDialogManager"}]})");
            core.world().FindService<Engine::Assets>()->Mount(Engine::FolderSource(folder.path));
        });
        road.Get<SagaLevelEditorLoader>().GoToMatch3LevelWithoutSavingState(18);
        road.world.scenes.Load("Farm");
        road.Rest();
        schedule.current->push_back(schedule.Event(7, "Adventure", 1, "SnowAdventure"));
        schedule.UpdateEvents();
        ASSERT_TRUE(road.Get<EventsController>().HasActiveEvents({EventName::Adventure}));
        int heard = 0;
        auto listener = road.world.Make<Engine::Object>();
        road.Get<GameEvent>("AdventureEvent").Load("SnowAdventure", true, Callback<>{listener.get(), [&] { ++heard; }});
        if (way.whileItOpens)
            road.Until("its first moment", [&] {
                auto* window = road.world.scenes.FindComponent<GoToAdventureWindow>();
                return window && window->IsBusy();
            });
        else
            road.WaitForWindow("GoToAdventureWindow");
        EXPECT_EQ(heard, 0);
        way.take(road, schedule);
        road.Pass(3);
        EXPECT_EQ(heard, 1);
        EXPECT_FALSE(road.Window("GoToAdventureWindow"));
        EXPECT_EQ(road.In("AdventureEvent"), way.leadsIn);
    }
}

TEST(AdventureEntry, HasItsButtonAtHomeAsLongAsItCanBeEntered) {
    Lodestar::TestFolder folder;
    TestSchedule schedule;
    schedule.current->push_back(schedule.Event(6, "Storeroom", 5));
    schedule.current->push_back(schedule.Event(7, "Adventure", 1, "SnowAdventure"));
    EventRoad road(schedule, folder.path);
    road.Get<SagaLevelEditorLoader>().GoToMatch3LevelWithoutSavingState(18);
    road.world.scenes.Load("Farm");
    road.ComesByItself("GoToAdventureWindow");
    road.Look("enter");
    road.Rest();
    road.Look("entries");
    auto* entry = road.world.scenes.FindComponent<GoToAdventurePanelBehaviour>();
    auto* storeroom = road.world.scenes.Find("StoreroomEntry");
    auto below = storeroom->WorldPosition().y;
    EXPECT_TRUE(entry->IsActive());
    schedule.isOnline = false;
    road.Get<NetworkConnection>().OnConnectionStateChanged(false);
    EXPECT_FALSE(entry->IsActive());
    schedule.isOnline = true;
    road.Get<NetworkConnection>().OnConnectionStateChanged(true);
    EXPECT_TRUE(entry->IsActive());
    road.Tap("/Hud/Panel/Locked/EventEntry/AdventureEntry/Root/Slot");
    road.WaitForWindow("GoToAdventureWindow");
    schedule.now = schedule.now + std::chrono::hours(2);
    schedule.current->pop_back();
    schedule.UpdateEvents();
    road.Pass(2);
    EXPECT_FALSE(road.Window("GoToAdventureWindow"));
    EXPECT_FALSE(entry->IsActive());
    EXPECT_GT(storeroom->WorldPosition().y, below);  // moves up to its place
    EXPECT_EQ(road.errors, std::vector<std::string>());
}

}
}
