#include "framework/persistence/DataController.h"
#include "framework/persistence/TestSaves.h"
#include <benchmark/benchmark.h>

using namespace Lodestar;

namespace {

enum class Food { Hay, Clover };
ENUM(Food, Hay, Clover)
struct Cow {
    std::string name;
    Food wish{};
    int level = 0;
    bool fed = false;
    std::int64_t fedAt = 0;
    std::vector<int> bells;
    REFLECT(name, wish, level, fed, fedAt, bells)
};
struct Herd {
    std::vector<Cow> cows;
    REFLECT(cows)
};
struct HerdController : DataController<Herd> {
    const char* componentName() const override { return "herd"; }
    void Init() override {}
};
void HerdModule(Injectables& module) { module.Singleton<HerdController>(); }

// What the main thread pays in one frame for saving a state of 1 MB, the frame itself included. The disk works beside
// it.
void SaveMegabyte(benchmark::State& state) {
    TestFolder folder;
    folder.path = std::filesystem::temp_directory_path() / "bramblewick-bench";  // a real disk
    MakeFolder(folder.path);
    TestGame game(folder, {HerdModule}, [&](auto& config) {
        config.Core.AppNamespaces = {"(anonymous namespace)"};
        config.Storage = {state.range(0) != 0, "pepper"};
    });
    game.core.CreateCore();
    auto& herd = game.Get<HerdController>();
    for (int i = 0; i < 11000; ++i)
        herd.Data()->cows.push_back(
            {"Cow number " + std::to_string(i), Food(i % 2), i % 50, i % 3 == 0, 1700000000 + i, {1, i}});
    std::vector<double> times;
    for (auto _ : state) {
        auto start = std::chrono::steady_clock::now();
        herd.Save();
        game.world.Step(1 / 60.0);
        double took = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        times.push_back(took * 1000);
        state.SetIterationTime(took);
        ::usleep(16'000);  // as long as a frame lasts
    }
    std::sort(times.begin(), times.end());
    state.counters["median_ms"] = times[times.size() / 2];  // a busy machine stretches the mean
    state.counters["best_ms"] = times[0];
    state.counters["MB"] = double(game.Store().GetSerialized("cloudstorage_herd")->size()) / 1e6;
}
BENCHMARK(SaveMegabyte)
    ->ArgName("enciphered")
    ->Arg(0)
    ->Arg(1)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond)
    ->Iterations(100);

}
