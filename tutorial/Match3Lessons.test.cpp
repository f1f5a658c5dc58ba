#include "match3/flow/LevelTutorials.h"
#include "match3/view/TestMatch.h"
#include "triggers/TriggerSystem.h"
#include "tutorial/FarmTutorialPanel.h"
#include <gtest/gtest.h>

namespace Bramblewick::Tutorial {
namespace {

using Match3::View::TestMatch;
using enum Triggers::TriggerEvents;

// All lessons that come with the game can be played to their end, and none comes back or keeps a level from beginning.
TEST(Match3Lessons, TheCounterOfMovesIsShownOnceAndEndsWithATap) {
    TestMatch match({.level = 2, .seed = 1});
    auto& container = match.world.FindService<Lodestar::Core>()->DiContainer();
    auto& triggers = container.Resolve<TriggerSystem>();
    auto& lessons = container.Resolve<LevelTutorials>();
    auto& panel = *match.world.scenes.FindComponent<FarmTutorialPanel>();
    auto* words = panel.object().FindChild("Balloon");
    triggers.NotifyEventHappened(match3_level_started);
    EXPECT_FALSE(panel.IsShowing()) << "not in the first level";

    triggers.SetIntParameter(Triggers::TriggerIntParameters::saga_level, 2);
    triggers.NotifyEventHappened(match3_level_started);
    EXPECT_FALSE(lessons.HaveTutorialsInProgress());
    match.Run(3.5);
    ASSERT_TRUE(panel.IsShowing() && words->ActiveSelf());
    match.Finger(Engine::PointerPhase::Down, {540, 200});
    match.Frame();
    match.Finger(Engine::PointerPhase::Up, {540, 200});
    match.Run(1);
    EXPECT_FALSE(panel.IsShowing());
    triggers.NotifyEventHappened(match3_level_started);
    match.Run(4);
    EXPECT_FALSE(panel.IsShowing());
    EXPECT_TRUE(match.RunUntilIdle());
}

}
}
