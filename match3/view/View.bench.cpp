#include "match3/view/TestMatch.h"
#include <benchmark/benchmark.h>
#include <chrono>
#include <fstream>
#include <GLES3/gl3.h>
#include <unistd.h>

namespace Bramblewick::Match3::View {
namespace {

// The game's share of a frame, without drawing: less than 1 ms.
void QuietBoard(benchmark::State& state) {
    TestMatch match({.level = 1, .seed = 1});
    match.RunUntilIdle();
    match.Run(1);
    for (auto _ : state)
        match.Frame();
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
            match.Play({});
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
    glFinish();
    for (auto _ : state) {
        match.Frame();
        glFinish();
    }
    state.counters["draw calls"] = match.graphics->Statistics().drawCalls;
}
BENCHMARK(FrameWithPicture)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime();  // of all threads: the software driver draws with each core

// The whole board goes up, again and again: two colour bombs, with bonuses all around.
void WorstCascade(benchmark::State& state) {
    TestMatch match({.level = 9, .seed = 1}, 720, 1280);
    match.RunUntilIdle();
    auto place = [&](Point p, BaseChip chip) {
        auto& level = match.Game().level;
        if (!level.field.HasCell(p) || level.field.Cells[p].HasBlocker())
            return;
        level.field.SetChip(p, chip);
        if (match.View().ChipAt(p))
            level.view.DismissChipSilently(p, {});
        level.view.CreateChip(p, chip);
    };
    double longest = 0;
    int mostDrawCalls = 0;
    for (auto _ : state) {
        if (match.Game().CanMove() || match.Game().GetOutcome() != Match3GameController::Outcome::Playing) {
            state.PauseTiming();
            match.Play({.level = 9, .seed = 1});
            match.graphics->drawToWindow = false;
            match.RunUntilIdle();
            for (int i = 0; i < 9; ++i) {
                place({2, i}, {ChipType::Colorless, i % 2 ? ChipBonusType::Vertical : ChipBonusType::AOEStage1});
                place({5, i}, {ChipType::Colorless, i % 2 ? ChipBonusType::Seeker : ChipBonusType::Horizontal});
            }
            place({3, 4}, {ChipType::ColorBomb, ChipBonusType::ColorBomb});
            place({3, 5}, {ChipType::ColorBomb, ChipBonusType::ColorBomb});
            match.Frame(2);
            match.graphics->drawToWindow = true;
            match.Game().TrySwap({3, 4}, {3, 5});
            glFinish();
            state.ResumeTiming();
        }
        auto start = std::chrono::steady_clock::now();
        match.Frame();
        glFinish();  // as a window's swap would wait for it
        longest = std::max(
            longest, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
        mostDrawCalls = std::max(mostDrawCalls, match.graphics->Statistics().drawCalls);
    }
    state.counters["longest ms"] = longest;
    state.counters["draw calls"] = mostDrawCalls;
}
BENCHMARK(WorstCascade)->Unit(benchmark::kMillisecond)->Iterations(900)->MeasureProcessCPUTime();

// Fifty levels in a row, drawn, played by their hints: the memory in use must not grow once each kind of thing has been
// seen.
void FiftyLevelsInARow(benchmark::State& state) {
    auto megabytes = [] {
        std::ifstream status("/proc/self/statm");
        long pages = 0, resident = 0;
        status >> pages >> resident;
        return double(resident) * double(sysconf(_SC_PAGESIZE)) / 1e6;
    };
    for (auto _ : state) {
        TestMatch match({.level = 1, .seed = 1}, 108, 192);
        for (int level = 1; level <= 50; ++level) {
            match.Play({.level = (level - 1) % 25 + 1, .seed = 7});
            for (int moves = 0; moves < 12 && match.RunUntilIdle() && match.Game().CanMove(); ++moves) {
                auto best = match.Game().field.possibleMoves.FindBestSwap(match.Game().level.field);
                Point from = best.move.SwapFromPosition(), to = best.move.SwapToPosition;
                if (from == to)
                    match.Game().DoubleTapActivateBonus(to);
                else
                    match.Game().TrySwap(from, to);
                match.Frame();
                glFinish();  // without a window nobody else waits for the driver
            }
            if (level == 25)
                state.counters["MB after 25"] = megabytes();
        }
        state.counters["MB after 50"] = megabytes();
    }
}
BENCHMARK(FiftyLevelsInARow)->Unit(benchmark::kSecond)->Iterations(1);

}
}
