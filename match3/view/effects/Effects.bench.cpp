#include "match3/view/TestMatch.h"
#include <algorithm>
#include <benchmark/benchmark.h>
#include <chrono>

namespace Bramblewick::Match3::View {
namespace {

// Two colour bombs sweep the board while lines, bombs and seekers go off everywhere: frames at 720 x 1280, on the
// software driver. `worst` is the slowest of twenty frames in a row, on average.
void WorstCascade(benchmark::State& state) {
    TestMatch match({.level = 7, .seed = 1}, 720, 1280);
    match.RunUntilIdle();
    match.Run(1);                               // its pictures are loaded
    match.Game().StopProcessing();
    match.Game().LockMechanics(true);
    auto& view = match.Game().level.view;
    const BaseChip area{ChipType::Colorless, ChipBonusType::AOEStage1};
    std::vector<double> frames;
    int calls = 0;
    for (auto _ : state) {
        if (frames.size() % 90 == 0) view.CombinationColorBombAndColorBomb({4, 4}, {4, 5}, {});
        if (frames.size() % 90 == 40) {
            for (int i = 0; i < 4; ++i) {
                view.ActivateHorizontalBonus({2 * i, i}, area, {});
                view.ActivateVerticalBonus({i, 2 * i}, ChipType::Blue, {});
                view.ActivateAOECombo({2 * i, 7 - i}, ChipType::Red, {});
                view.ActivateSeeker({ChipType::Green, {}}, {i, 4}, {8 - i, 8}, {});
            }
        }
        auto before = std::chrono::steady_clock::now();
        match.Frame();
        frames.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - before).count());
        calls = std::max(calls, match.graphics->Statistics().drawCalls);
    }
    double worst = 0;
    for (std::size_t i = 0; i < frames.size(); i += 20) worst += *std::max_element(frames.begin() + long(i), frames.begin() + long(std::min(i + 20, frames.size())));
    state.counters["worst"] = worst / double((frames.size() + 19) / 20);
    state.counters["draw calls"] = calls;
}
BENCHMARK(WorstCascade)->Unit(benchmark::kMillisecond)->Iterations(720);

}
}
