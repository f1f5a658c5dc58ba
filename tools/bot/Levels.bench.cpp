#include "match3/mechanics/Match3GameController.h"
#include "tools/bot/LevelPlayer.h"
#include <benchmark/benchmark.h>

namespace {
using namespace Bramblewick::LevelBot;

// Whole levels from their start to their end, all of them in turn, on one core. The search for the move is part of it.
void LevelMoves(benchmark::State& state) {
    auto levels = ReadLevels("assets/resources/levels");
    const Match3Assets assets;
    long moves = 0;
    std::uint64_t seed = 0;
    for (auto _ : state) {
        ++seed;
        for (auto& l : levels) moves += PlayLevel(l.level, l.number, assets, Player::Best, seed).moves;
    }
    state.SetItemsProcessed(moves);
}
BENCHMARK(LevelMoves)->Unit(benchmark::kMillisecond);
}
