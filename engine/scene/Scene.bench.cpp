#include "engine/scene/SceneManager.h"
#include <benchmark/benchmark.h>

namespace Engine {
namespace {
struct One : Component {
    COMPONENT(One, Component)
};
struct Two : Component {
    float value = 0;
    COMPONENT(Two, Component)
    REFLECT(value)
};
struct Three : Component {
    void OnAwake() override { ++woken; }
    int woken = 0;
    COMPONENT(Three, Component)
};

void CreateAndDestroy10000SceneObjects(benchmark::State& state) {
    World world;
    for (auto _ : state) {
        for (int i = 0; i < 10000; ++i) {
            auto* o = world.scenes.Create("object");
            o->AddComponent<One>();
            o->AddComponent<Two>();
            o->AddComponent<Three>();
            o->Destroy();
        }
        world.Step(0.01);
    }
    state.SetItemsProcessed(state.iterations() * 10000);
}
BENCHMARK(CreateAndDestroy10000SceneObjects)->Unit(benchmark::kMillisecond);

void CloneTemplateOfTenObjects(benchmark::State& state) {
    World world;
    world.components.Add<One>();
    world.components.Add<Two>();
    std::string children;
    for (int i = 0; i < 9; ++i)
        children += std::string(i ? "," : "") + R"({"name":"Part","One":{},"Two":{"value":2.0}})";
    auto made = world.scenes.ParseTemplate(R"({"name":"Whole","children":[)" + children + "]}", "bench");
    for (auto _ : state) {
        world.scenes.Instantiate(*made)->Destroy();
        world.scenes.DestroyEnded();
    }
}
BENCHMARK(CloneTemplateOfTenObjects)->Unit(benchmark::kMicrosecond);

void FrameWith100000IdleObjects(benchmark::State& state) {
    World world;
    for (int i = 0; i < 100000; ++i)
        world.scenes.Create("object")->AddComponent<Two>();
    world.Step(0.01);
    for (auto _ : state)
        world.Step(0.01);
}
BENCHMARK(FrameWith100000IdleObjects)->Unit(benchmark::kMicrosecond);
}
}
