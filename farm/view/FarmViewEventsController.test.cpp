#include "farm/view/FarmViewEventsController.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/ui/Widgets.h"
#include "framework/core/TestCore.h"
#include "ui/EventInterceptionOverlay.h"
#include "ui/FarmViewEvents.h"
#include <gtest/gtest.h>

namespace Bramblewick::Farm {
namespace {

struct Generator : FarmViewEventGenerator {
    explicit Generator(bool r = false) : ready(r) {}
    bool ready;
    bool IsGeneratorAlwaysReady() const override { return ready; }
};

struct QueueTest : testing::Test, Engine::Object {
    Lodestar::TestCore game{{[](Injectables& module) {
        module.SceneSingleton<FarmViewEventsController, FarmViewEventQueue>();
        module.Component<EventInterceptionOverlay>();
    }}};
    std::string shown;
    Callback<> done;
    QueueTest() {
        Engine::UiModule(game.world);
        game.core.CreateCore();
    }
    FarmViewEventQueue& Queue() {
        struct Asker : Engine::Object {
            Reference<FarmViewEventQueue> queue{this};
        };
        asker = game.world.Make<Asker>();
        return *static_cast<Asker&>(*asker).queue;
    }
    std::unique_ptr<Engine::Object> asker;
    // Ends at once, or when `done` is called.
    void Add(char name, int priority, float delay = 0, bool wait = false) {
        auto show = [this, name, wait](Callback<> end) {
            shown += name;
            if (wait)
                done = end;
            else
                end();
        };
        Queue().AddEvent(std::make_unique<WaitingEvent>(Callback<Callback<>>{this, show}, priority, delay));
    }
};

TEST_F(QueueTest, TheLowestComesFirstAndAmongEqualsTheLast) {
    for (auto [name, priority] : {std::pair{'A', 20}, {'B', 20}, {'C', -95}, {'D', 100}})
        Add(name, priority);
    game.Run(1);
    EXPECT_EQ(shown, "") << "before the scene has come";
    Queue().Init({}, nullptr);
    game.Run(1);
    EXPECT_EQ(shown, "CBAD");
}

TEST_F(QueueTest, OneThingAtATime) {
    Queue().Init({}, nullptr);
    Add('A', 0, 0, true);
    game.Run(1);
    Add('B', 5);
    Add('C', 1);
    game.Run(1);
    EXPECT_EQ(shown, "A");
    Queue().SetPaused(true);
    done();
    game.Run(1);
    EXPECT_EQ(shown, "A");
    Queue().SetPaused(false);
    game.Run(1);
    EXPECT_EQ(shown, "ACB");
    Add('D', 0, 0, true);
    game.Run(1);
    Add('E', 0);
    Queue().Dispose();
    done();
    game.Run(1);
    EXPECT_EQ(shown, "ACBD");
}

TEST_F(QueueTest, OfWhatCanWaitOnlyTheFirstIsShown) {
    auto announce = [&](char name, int priority) {
        auto show = [this, name](Callback<> end) {
            shown += name;
            end();
        };
        Queue().Announce(std::make_unique<WaitingEvent>(Callback<Callback<>>{this, show}, priority));
    };
    Queue().Init({}, nullptr);
    announce('B', 20);  // in the same frame
    announce('A', 10);
    Add('C', 100);
    game.Run(1);
    announce('D', 0);
    game.Run(1);
    EXPECT_EQ(shown, "AC");
    EXPECT_FALSE(Queue().IsBusy());
}

TEST_F(QueueTest, TheFirstWaitsItsDelayBehindTheOverlay) {
    auto* object = game.world.scenes.Create("Overlay");
    object->AddComponent<Engine::TouchArea>();
    auto* overlay = object->AddComponent<EventInterceptionOverlay>();
    Queue().Init({}, overlay);
    Add('A', 0, 2);
    game.Run(1.9);
    EXPECT_TRUE(overlay->IsShowing());
    EXPECT_EQ(shown, "");
    game.Run(0.3);
    EXPECT_FALSE(overlay->IsShowing());
    Add('B', 0, 2);
    game.Run(0.2);
    EXPECT_EQ(shown, "AB");
}

TEST_F(QueueTest, WaitsForWhoeverPreparesSomething) {
    Generator ready{true}, decided, generator;
    decided.CanLaunchQueue = QueueLaunchDecision::Yes;
    Queue().Init({&ready, &decided, &generator}, nullptr);
    Queue().Init({}, nullptr);  // begun already
    Add('A', 0);
    game.Run(1);
    EXPECT_EQ(shown, "");
    generator.CanLaunchQueue = QueueLaunchDecision::No;
    game.Run(1);
    EXPECT_EQ(shown, "A");
}

// Each of these would hold all that comes after it for as long as the scene stands.
TEST_F(QueueTest, WhatFailsOrHasLostItsReceiverIsPassedOver) {
    struct Failing : AbstractFarmViewEvent {
        Engine::Routine Perform() override {
            co_await Engine::NextFrame{};
            throw std::runtime_error("no such window");
        }
    };
    Queue().Init({}, nullptr);
    Add('A', 3);
    Queue().AddEvent(std::make_unique<Failing>());
    auto gone = std::make_unique<Engine::Object>();
    Queue().AddEvent(
        std::make_unique<ShowDialogWindowEvent>(Callback<Callback<>>{gone.get(), [](Callback<>) { FAIL(); }}, 1));
    gone.reset();
    game.Run(1);
    EXPECT_EQ(shown, "A");
    EXPECT_NE(std::ranges::find_if(game.log, [](auto& line) { return line.find("no such window") != line.npos; }),
        game.log.end());
}

}
}
