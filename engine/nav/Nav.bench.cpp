#include "engine/nav/PathFinding.h"
#include "engine/scene/SceneManager.h"
#include <benchmark/benchmark.h>

namespace Engine {
namespace {

void ScanFarm(benchmark::State& state) {
    World world;
    world.scenes.Create("Ground")->AddComponent<NavGround>();
    for (int i = 0; i < 40; ++i) {
        auto* o = world.scenes.Create("Building");
        o->SetLocalPosition({float(i % 8) * 11 - 40, 0, float(i / 8) * 15 - 35});
        o->AddComponent<NavArea>()->size = {5, 5};
    }
    for (auto _ : state)
        PathFinding::Of(world.journal).Scan();
}
BENCHMARK(ScanFarm)->Unit(benchmark::kMillisecond);

void FrameWith40WalkingAnimals(benchmark::State& state) {
    World world;
    world.scenes.Create("Ground")->AddComponent<NavGround>();
    PathFinding::Of(world.journal).Scan();
    std::vector<PathFollower*> animals;
    for (int i = 0; i < 40; ++i) {
        auto* o = world.scenes.Create("Animal");
        o->SetLocalPosition({float(i % 8) * 4 - 20, 0, float(i / 8) * 4 - 20});
        o->AddComponent<PathSeeker>();
        animals.push_back(o->AddComponent<PathFollower>());
    }
    for (auto _ : state) {
        for (auto* a : animals)
            if (!a->HasPath())
                a->SearchPath({world.random.Range(-40.0f, 40.0f), 0, world.random.Range(-40.0f, 40.0f)});
        world.Step(1 / 60.0);
    }
}
BENCHMARK(FrameWith40WalkingAnimals)->Unit(benchmark::kMicrosecond);

}
}
