#include "app/GrownFarm.h"
#include "engine/ui/Widgets.h"
#include "events/adventure/AdventureController.h"
#include "events/adventure/AdventureProgress.h"
#include "framework/core/SceneLoader.h"
#include "framework/persistence/TestSaves.h"
#include "match3/flow/IMatch3Controller.h"
#include "match3/mechanics/Match3Loader.h"
#include "ui/WindowBehaviour.h"
#include <benchmark/benchmark.h>
#include <ctime>
#include <sys/wait.h>

namespace Bramblewick {
namespace {

// Grown in a process of its own: this one does everything for the first time, as a player's does.
struct FinishedFarm : Lodestar::TestFolder {
    FinishedFarm() {
        if (const pid_t child = fork())
            waitpid(child, nullptr, 0);
        else {
            Farm::GrowFarm(path, 9, 61);
            _exit(0);
        }
    }
};

double ThreadMilliseconds() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) * 1e-6;
}

// The whole game at a display's pace. It notes the longest frame of game code: the thread's time without drawing.
struct Journey : FinishedFarm, TestGame {
    double longest = 0, drawingSince = 0, drawn = 0;
    Engine::Object ear;

    Journey() : TestGame({.dataFolder = path, .width = 540, .height = 960}) {
        Picture().rests = true;
        ear.SetWorld(world);
        world.onLayout.Add(&ear, [this] { drawingSince = ThreadMilliseconds(); });
        world.onDraw.Add(&ear, [this] { drawn = ThreadMilliseconds() - drawingSince; });
    }
    void Frame() {
        constexpr auto pace = std::chrono::microseconds(16667);
        const auto next = std::chrono::steady_clock::now() + pace;
        const double start = ThreadMilliseconds();
        world.Step(1 / 60.0);
        longest = std::max(longest, ThreadMilliseconds() - start - drawn);
        std::this_thread::sleep_until(next);
    }
    void Pass(double seconds) {
        for (const double end = world.scheduler.RealNow() + seconds; world.scheduler.RealNow() < end;)
            Frame();
    }
    double Arrive(const std::string& scene) {
        do
            Frame();
        while (world.scenes.ActiveScene() != scene || Get<SceneLoader>().IsAnySceneLoadingRightNow());
        Pass(3);  // with what comes by itself, and the end of the scene before
        while (auto* window = world.scenes.FindComponent<WindowBehaviour>()) {
            window->Cancel();
            Pass(1);
        }
        return std::exchange(longest, 0);
    }
    double Start() {
        world.scenes.Load("StartScene");
        Pass(6);
        return std::exchange(longest, 0);
    }
    double GoHome() {
        Get<Farm::MyFarmLoader>("MyFarm").LoadMyFarm();
        return Arrive("Farm");
    }
    double GoToLevel() {
        Get<Match3::IMatch3Controller>().StartDebugLevel(
            std::make_shared<Match3::Match3Level>(Match3::Match3Level{.levelIndex = 30}));
        Get<SceneLoader>().LoadMatch();
        return Arrive("Match");
    }
    double GoUpTheMountain() {
        Get<Events::AdventureProgress>().SetProgress(5);
        Get<Events::AdventureProgress>().SetVisited(true);
        Get<Events::AdventureController>("AdventureEvent").LoadScene({});
        return Arrive("AdventureEvent");
    }
};

// Milliseconds of the longest frame on each way, the loading screen's included: none should take more than 33.
void LongestFrameOfEachSceneChange(benchmark::State& state) {
    for (auto _ : state) {
        Journey journey;
        state.counters["1 start"] = journey.Start();
        state.counters["2 home"] = journey.GoHome();
        state.counters["3 level"] = journey.GoToLevel();
        state.counters["4 home"] = journey.GoHome();
        state.counters["5 mountain"] = journey.GoUpTheMountain();
        state.counters["6 home"] = journey.GoHome();
    }
}
BENCHMARK(LongestFrameOfEachSceneChange)->Iterations(1)->Unit(benchmark::kSecond);

}
}
