#include "text/Strings.h"
#include "tutorial/match3/TestLesson.h"
#include "tutorial/TestPlaces.h"
#include <gtest/gtest.h>

namespace Bramblewick::Tutorial {
namespace {

class Match3Lessons : public testing::TestWithParam<MatchLesson> {};

TEST_P(Match3Lessons, IsPlayedToItsEndWithAFinger) {
    auto& lesson = GetParam();
    TestLesson play({.level = std::max(lesson.level, 1), .seed = 1});
    int steps = 0;
    play.Meet(lesson);
    while (play.WaitForStep() && steps < 10) {
        play.Follow();
        ++steps;
    }
    EXPECT_TRUE(play.IsLearnt()) << "after " << steps << " steps";
    EXPECT_GT(steps, 0);
    EXPECT_FALSE(play.panel.IsShowing());

    play.Meet(lesson);
    play.Run(1);
    EXPECT_FALSE(play.panel.IsShowing()) << "it has come back";
    EXPECT_TRUE(play.RunUntilIdle());
    int moves = play.Game().level.state.Moves();
    play.PlayOn();
    EXPECT_TRUE(play.Game().level.state.Moves() != moves || play.Game().level.state.Finished())
        << "the level is locked";
    EXPECT_EQ(play.errors, std::vector<std::string>());
}

TEST_P(Match3Lessons, HidesNothingOfWhatItShows) {
    auto& lesson = GetParam();
    for (auto size : LessonPlaces::sizes) {
        SCOPED_TRACE(testing::Message() << size.x << "x" << size.y);
        TestLesson play({.level = std::max(lesson.level, 1), .seed = 1});
        Engine::Screen::Of(play.world).Resize(int(size.x), int(size.y));
        play.Meet(lesson);
        for (int step = 0; step < 10 && play.WaitForStep(); ++step) {
            EXPECT_EQ(LessonPlaces(play.panel).Faults(), "") << "in step " << step;
            play.Follow();
        }
        EXPECT_TRUE(play.IsLearnt());
    }
}

INSTANTIATE_TEST_SUITE_P(
    Each, Match3Lessons, testing::ValuesIn(MatchLessons()), [](auto& info) { return std::string(info.param.block); });

}
}
