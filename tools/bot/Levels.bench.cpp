#include "match3/mechanics/Match3GameController.h"
#include "tools/bot/LevelPlayer.h"
#include <benchmark/benchmark.h>

namespace Bramblewick::LevelBot {

// Every level of the game in turn, from its start board to its end, by the moves that the hint proposes; on one core.
static void MovesOfAllLevels(benchmark::State& state) {
    auto levels = ReadLevels("assets/resources/levels");
    const Match3Assets assets = *Match3Assets::Read("assets/resources");
    long moves = 0;
    std::uint64_t seed = 0;
    for (auto _ : state) {
        ++seed;
        for (auto& l : levels) {
            Engine::Random random(seed);
            Match3GameController game(l.level, assets, random,
                {.levelIndex = l.number, .firstLevel = l.number == 1, .startPresentation = false, .services = {}});
            for (; game.RunUntilIdle() && game.GetOutcome() == Match3GameController::Outcome::Playing; ++moves)
                game.PlayHint();
        }
    }
    state.counters["moves"] = benchmark::Counter(double(moves), benchmark::Counter::kIsRate);
}
BENCHMARK(MovesOfAllLevels)->Unit(benchmark::kMillisecond);

}
