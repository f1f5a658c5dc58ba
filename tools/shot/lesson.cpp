// Pictures of the steps of a lesson: see the help below.
#include "tools/shot/Options.h"
#include "tools/shot/Sheet.h"
#include "tutorial/AnimatedTutorialController.h"
#include "tutorial/match3/TestLesson.h"
#include "ui/UiManager.h"
#include <cstdio>

using namespace Bramblewick;
using namespace Bramblewick::Tutorial;

static const char* help = R"(tools/lessonshot BLOCK OUT.png [option...]: follows a lesson in its level and writes what
each of its steps looks like, side by side. BLOCK: a key of tutorial/match3/Match3Lessons.cpp, "tutorial_match4";
"all" for every one, or "all:FIRST-LAST" for levels. "film:slope" shows films/slope.json twice a second.
  --size WxH       of one picture (540x960)
  --language de    of the texts (en)
  --columns N      pictures in a row (8)
)";

struct Order {
    std::string block, out, language = "en";
    int width = 540, height = 960, columns = 8, first = 0, last = 1000;
    bool Wants(const MatchLesson& lesson) const {
        return block == lesson.block || (block.starts_with("all") && lesson.level >= first && lesson.level <= last);
    }
};

static Order Read(int count, char** arguments) {
    Order order;
    auto names = ReadOptions(count, arguments, help, 2,
        {SizeOption(order.width, order.height), {"--language", order.language}, {"--columns", order.columns}});
    order.block = names[0];
    order.out = names[1];
    std::sscanf(order.block.c_str(), "all:%d-%d", &order.first, &order.last);
    return order;
}

static std::vector<Engine::Picture> ShootFilm(const std::string& name, const Order& order) {
    constexpr int seconds = 10;
    Match3::View::TestMatch play({.level = 1, .seed = 1}, order.width, order.height, order.language);
    play.Get<UiManager>().ShowDialogWindow(
        "AnimatedTutorialWindow", {.Data = AnimatedTutorial{name, "tutorial/LevelFilm"}}, TargetDialog::NEW);
    play.Run(1);
    std::vector<Engine::Picture> shots;
    for (int i = 0; i < seconds * 2; ++i) {
        play.Run(0.5);
        shots.push_back(play.graphics->Screenshot());
    }
    return shots;
}

int main(int count, char** arguments) try {
    auto order = Read(count, arguments);
    std::vector<Engine::Picture> shots;
    if (order.block.starts_with("film:"))
        shots = ShootFilm(order.block.substr(5), order);
    for (auto& lesson : MatchLessons()) {
        if (!order.Wants(lesson))
            continue;
        TestLesson play({.level = std::max(lesson.level, 1), .seed = 1}, order.width, order.height, order.language);
        play.Meet(lesson);
        for (int step = 0; step < 10 && play.WaitForStep(); ++step) {
            shots.push_back(play.graphics->Screenshot());
            play.Follow();
        }
        std::printf("%s: %s\n", lesson.block, play.IsLearnt() ? "played to its end" : "NOT PLAYED TO ITS END");
    }
    if (shots.empty())
        throw std::runtime_error("there is nothing to see of " + order.block);
    Sheet(shots, order.columns).Save(order.out);
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "lessonshot: %s\n", error.what());
    return 1;
}
