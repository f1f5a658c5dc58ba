/*
 * Measures writing, reading into records and parsing into a tree, all on the same generated save.
 * The input is made before the timed loop, and the result is reported as bytes of JSON per second.
 */
#include "engine/base/Json.h"
#include <benchmark/benchmark.h>

namespace {
using namespace Engine;

struct Animal {
    int id = 0;
    std::string name;
    float hearts = 0;
    bool fed = false;
    std::int64_t bornAt = 0;
    REFLECT(id, name, hearts, fed, bornAt)
};
struct Save {
    std::vector<Animal> animals;
    std::map<std::string, int> counts;
    REFLECT(animals, counts)
};

Save Example() {
    Save save;
    // For i = 123 this gives 2.3 hearts and a fed animal, as 123 is divisible by 3.
    for (int i = 0; i < 10000; ++i)
        save.animals.push_back(
            {i, "Flocke the " + std::to_string(i) + "th", float(i % 100) / 10, i % 3 == 0, 1700000000 + i});
    for (int i = 0; i < 1000; ++i)
        save.counts["animal " + std::to_string(i)] = i;
    return save;
}

void JsonWrite(benchmark::State& state) {
    auto save = Example();
    std::size_t bytes = 0;
    for (auto _ : state)
        bytes += ToJson(save).size();
    state.SetBytesProcessed(std::int64_t(bytes));
}
BENCHMARK(JsonWrite);

void JsonRead(benchmark::State& state) {
    auto text = ToJson(Example());
    // DoNotOptimize keeps the compiler from dropping a result that nobody uses.
    for (auto _ : state)
        benchmark::DoNotOptimize(FromJson<Save>(text));
    state.SetBytesProcessed(std::int64_t(state.iterations() * text.size()));
}
BENCHMARK(JsonRead);

void JsonTree(benchmark::State& state) {
    auto text = ToJson(Example());
    for (auto _ : state)
        benchmark::DoNotOptimize(Json::Parse(text));
    state.SetBytesProcessed(std::int64_t(state.iterations() * text.size()));
}
BENCHMARK(JsonTree);
}
