#include "tools/bot/LevelPlayer.h"
#include <atomic>
#include <charconv>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <map>
#include <thread>

using namespace Bramblewick::LevelBot;

constexpr const char* usage = R"(levelbot plays whole levels by itself and reports how they went.

  --level N | A-B | all     which levels (all)
  --seeds A-B               how often: once with each seed (1-20)
  --player best             looks one move ahead for the goals
           boosted          the same, and starts with every booster of the start window
           newcomer         follows the level's lesson, then looks so at every other move
           random           makes any move that the rules allow
  --threads N               (all cores)
  --levels FOLDER           where they stand (assets/resources/levels)

Beside what the player won stands what he is meant to win: the level's "difficulty", with boosters "difficultyWithBoosters", are
the plays of 100 that are lost. "Moves left" are those of the wins: on average, how far they spread around it, and how many of 100
wins were close, with three moves or fewer. A * marks a level that is further from it than chance explains: --seeds 1-300 is sure enough.

The same seeds give the same checksum on every run. The exit status is 1 when a level got stuck, threw an error, left a match
standing that the rules say must go, or a goal out of reach; 2 when an option or a level can't be read.
)";

constexpr const char* saga = "assets/resources/levels";

static std::pair<std::uint64_t, std::uint64_t> Range(const std::string& option, std::string_view text) {
    std::uint64_t from = 0, to = 0;
    auto end = text.data() + text.size();
    auto [p, error] = std::from_chars(text.data(), end, from);
    to = from;
    if (error == std::errc() && p != end && *p == '-') {
        auto r = std::from_chars(p + 1, end, to);
        p = r.ptr;
        error = r.ec;
    }
    if (error != std::errc() || p != end || to < from)
        throw std::runtime_error(option + " takes a number or a range like 1-20, not \"" + std::string(text) + "\"");
    return {from, to};
}

static int Run(int count, char** arguments) {
    std::map<std::string, std::string> options{{"--level", "all"}, {"--seeds", "1-20"}, {"--player", "best"},
        {"--threads", std::to_string(std::max(1u, std::thread::hardware_concurrency()))}, {"--levels", saga}};
    for (int i = 1; i < count; i += 2) {
        std::string name = arguments[i];
        if (name == "--help" || name == "-h") {
            std::fputs(usage, stdout);
            return 0;
        }
        if (!options.count(name))
            throw std::runtime_error("there is no option " + name + "; --help lists them");
        if (i + 1 == count)
            throw std::runtime_error(name + " needs a value");
        options[name] = arguments[i + 1];
    }
    const std::map<std::string, Player> players{{"best", Player::Best}, {"boosted", Player::Boosted},
        {"newcomer", Player::Newcomer}, {"random", Player::Random}};
    if (!players.count(options["--player"]))
        throw std::runtime_error("--player is best, boosted, newcomer or random");
    auto player = players.at(options["--player"]);
    auto seeds = Range("--seeds", options["--seeds"]);
    auto threads = Range("--threads", options["--threads"]).first;
    auto numbers = options["--level"] == "all" ? std::pair<std::uint64_t, std::uint64_t>{0, 1000000}
                                               : Range("--level", options["--level"]);
    if (threads < 1 || threads > 1024)
        throw std::runtime_error("--threads is 1 to 1024");
    if (numbers.second > 1000000 || seeds.second - seeds.first >= 100000000)
        throw std::runtime_error("that is too many");
    auto levels = ReadLevels(options["--levels"], int(numbers.first), int(numbers.second));
    if (levels.empty())
        throw std::runtime_error("there is no such level in " + options["--levels"]);

    // Each thread takes the next play that nobody has; the results stand in order, whoever made them.
    const auto shared = Match3Assets::Read("assets/resources");
    const auto& assets = *shared;
    const bool isSaga = options["--levels"] == saga;
    const std::size_t perLevel = seeds.second - seeds.first + 1;
    std::vector<Play> plays(levels.size() * perLevel);
    std::atomic<std::size_t> next{0};
    auto start = std::chrono::steady_clock::now();
    auto work = [&] {
        for (std::size_t i; (i = next++) < plays.size();) {
            auto& level = levels[i / perLevel];
            plays[i] = PlayLevel(level.level, isSaga ? level.number : 0, assets, player, seeds.first + i % perLevel);
        }
    };
    {
        std::vector<std::jthread> others;
        for (std::size_t i = 1; i < threads; ++i)
            others.emplace_back(work);
        work();
    }
    double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();

    std::printf("level  plays    won  meant  moves left  spread  close  longest cascade  shuffles    ticks  empty "
                "cells  stuck  checksum\n");
    long moves = 0;
    int faults = 0;
    std::uint64_t total = 0;
    for (std::size_t l = 0; l < levels.size(); ++l) {
        int won = 0, close = 0, stuck = 0, cascade = 0, shuffles = 0;
        long left = 0, ticks = 0;
        double squares = 0, empty = 0;
        std::uint64_t checksum = 0;
        for (std::size_t i = 0; i < perLevel; ++i) {
            auto& play = plays[l * perLevel + i];
            won += play.won;
            if (play.won) {
                left += play.movesLeft;
                squares += play.movesLeft * play.movesLeft;
                close += play.movesLeft <= 3;
            }
            moves += play.moves;
            ticks += play.ticks;
            shuffles += play.shuffles;
            empty += play.emptyCells / double(perLevel);
            cascade = std::max(cascade, play.longestCascade);
            checksum = (checksum ^ play.checksum) * 0x100000001b3;
            if (play.fault.empty())
                continue;
            ++stuck;
            if (++faults <= 20)
                std::fprintf(stderr, "level %d, seed %llu: %s\n", levels[l].number,
                    static_cast<unsigned long long>(seeds.first + i), play.fault.c_str());
        }
        double share = 100.0 * won / double(perLevel);
        auto meant = MeantToWin(*levels[l].level, player);
        std::string goal = meant ? std::to_string(*meant) + "%" : "-";
        if (meant && IsOff(share, *meant, perLevel))
            goal = "*" + goal;
        double wins = std::max(1, won), mean = double(left) / wins;
        std::printf("%5d %6zu %5.0f%% %6s %11.1f %7.1f %5.0f%% %16d %9d %8ld %12.1f %6d  %016llx\n", levels[l].number,
            perLevel, share, goal.c_str(), mean, std::sqrt(std::max(0.0, squares / wins - mean * mean)),
            100 * close / wins, cascade, shuffles, ticks, empty, stuck, static_cast<unsigned long long>(checksum));
        total = (total ^ checksum) * 0x100000001b3;
    }
    std::printf("%zu plays, checksum %016llx\n%.0f moves a second on %zu threads\n", plays.size(),
        static_cast<unsigned long long>(total), double(moves) / seconds, std::size_t(threads));
    return faults ? 1 : 0;
}

int main(int count, char** arguments) {
    try {
        return Run(count, arguments);
    } catch (const std::exception& e) {
        std::fprintf(stderr, "levelbot: %s\n", e.what());
        return 2;
    }
}
