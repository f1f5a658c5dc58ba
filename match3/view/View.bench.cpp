#include "match3/view/TestMatch.h"
#include <benchmark/benchmark.h>

namespace Bramblewick::Match3::View {
namespace {

// The game's share of a frame, without drawing: less than 1 ms.
void QuietBoard(benchmark::State& state) {
    TestMatch match({.level = 1, .seed = 1});
    match.RunUntilIdle();
    match.Run(1);
    for (auto _ : state) match.Frame();
}
BENCHMARK(QuietBoard)->Unit(benchmark::kMicrosecond);

void Playing(benchmark::State& state) {
    TestMatch match({.level = 1, .seed = 1});
    match.RunUntilIdle();
    for (auto _ : state) {
        if (match.Game().CanMove()) {
            auto move = match.Game().field.possibleMoves.FindBestSwap(match.Game().level.field).move;
            match.Game().TrySwap(move.SwapFromPosition(), move.SwapToPosition);
        } else if (match.Game().GetOutcome() != Match3GameController::Outcome::Playing) {
            state.PauseTiming();
            match.Level().Play({});
            state.ResumeTiming();
        }
        match.Frame();
    }
}
BENCHMARK(Playing)->Unit(benchmark::kMicrosecond);

// All of it with the picture, as the software driver draws it.
void FrameWithPicture(benchmark::State& state) {
    TestMatch match({.level = 1, .seed = 1}, 720, 1280);
    match.RunUntilIdle();
    for (auto _ : state) match.Frame();
    state.counters["draw calls"] = match.graphics->Statistics().drawCalls;
}
BENCHMARK(FrameWithPicture)->Unit(benchmark::kMillisecond);

}
}
