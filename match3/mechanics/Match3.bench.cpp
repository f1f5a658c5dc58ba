#include "match3/mechanics/Match3GameController.h"
#include <benchmark/benchmark.h>

namespace Bramblewick::Match3 {

static StageHolder PlainBoard() {
    std::string row = R"(". . . . . . . . .")", cells = row;
    for (int i = 1; i < 9; ++i)
        cells += "," + row;
    return LevelSettings::Read(
        R"({"mainStage":{"field":{"chipTypes":["Red","Blue","Green","Orange","Purple"],"cells":[)" + cells +
            R"(]},"conditions":{"movesCount":25,"levelGoals":[{"type":"Chip","chip":"Red","target":60}]}}})",
        "plain board");
}

// Whole levels by the moves that the hint proposes: start board, cascades, searches, final show.
static void Moves(benchmark::State& state) {
    Match3Assets assets = *Match3Assets::Read("assets/resources");
    auto level = PlainBoard();
    std::uint64_t seed = 0;
    long moves = 0;
    for (auto _ : state) {
        Engine::Random random(++seed);
        Match3GameController game(level, assets, random, {});
        while (game.RunUntilIdle() && game.GetOutcome() == Match3GameController::Outcome::Playing) {
            ++moves;
            game.PlayHint();
        }
    }
    state.counters["moves"] = benchmark::Counter(double(moves), benchmark::Counter::kIsRate);
}
BENCHMARK(Moves);

// What a level costs while the player thinks: a second of steps.
static void WaitingSecond(benchmark::State& state) {
    Match3Assets assets = *Match3Assets::Read("assets/resources");
    Engine::Random random(1);
    Match3GameController game(PlainBoard(), assets, random, {});
    game.RunUntilIdle();
    for (auto _ : state) {
        game.Advance(1.0 / 4);
        game.Advance(1.0 / 4);
        game.Advance(1.0 / 4);
        game.Advance(1.0 / 4);
    }
}
BENCHMARK(WaitingSecond);

static void BestMove(benchmark::State& state) {
    Match3Assets assets = *Match3Assets::Read("assets/resources");
    Engine::Random random(1);
    Match3GameController game(PlainBoard(), assets, random, {});
    game.RunUntilIdle();
    for (auto _ : state)
        benchmark::DoNotOptimize(game.field.possibleMoves.FindBestSwap(game.level.field));
}
BENCHMARK(BestMove);

}
