#include "engine/scene/SceneManager.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/TestCore.h"
#include <benchmark/benchmark.h>

namespace Bramblewick::CoreBenchmarks {
using Lodestar::TestCore;

template <int N> struct Service : Object {
    int value = N;
};
struct TenFields : Object {
    Dependency<Service<0>> a{this};
    Dependency<Service<1>> b{this};
    Dependency<Service<2>> c{this};
    Dependency<Service<3>> d{this};
    Dependency<Service<4>> e{this};
    Dependency<Service<5>> f{this};
    Dependency<Service<6>> g{this};
    Dependency<Service<7>> h{this};
    Dependency<Service<8>> i{this};
    Dependency<Service<9>> j{this};
};
template <int... N> void Register(Injectables& module, std::integer_sequence<int, N...>) {
    (module.Singleton<Service<N>>(), ...);
}
void Hundred(Injectables& module) { Register(module, std::make_integer_sequence<int, 100>()); }

void InjectTenFields(benchmark::State& state) {
    TestCore game({&Hundred});
    game.core.CreateCore();
    for (auto _ : state)
        benchmark::DoNotOptimize(game.world.Make<TenFields>());
}
BENCHMARK(InjectTenFields);

void StartWorldWith100Singletons(benchmark::State& state) {
    for (auto _ : state) {
        TestCore game({&Hundred});
        game.core.CreateCore();
    }
}
BENCHMARK(StartWorldWith100Singletons)->Unit(benchmark::kMicrosecond);

struct Image : Engine::Component {
    COMPONENT(Image, Engine::Component)
};
struct Button : Engine::Component {
    COMPONENT(Button, Engine::Component)
};
struct Camera : Engine::Component {
    COMPONENT(Camera, Engine::Component)
};
struct FillingSelf : BaseBehaviour {
    COMPONENT(FillingSelf, BaseBehaviour)
    Self<Image> object1{this};
    Self<Button> object2{this};
    Self<Camera> object3{this};
};
struct FillingChildren : BaseBehaviour {
    COMPONENT(FillingChildren, BaseBehaviour)
    Child<Image> object1{this};
    Child<Button> object2{this};
    Child<Camera> object3{this};
};

void GetSelfComponent(benchmark::State& state) {
    TestCore game({});
    auto object = game.world.scenes.Create("name");
    object->AddComponent<Image>();
    object->AddComponent<Button>();
    object->AddComponent<Camera>();
    auto filling = object->AddComponent<FillingSelf>();
    for (auto _ : state)
        filling->BuildUp();
}
BENCHMARK(GetSelfComponent);

void GetComponentInChildren(benchmark::State& state) {
    TestCore game({});
    auto object = game.world.scenes.Create("name");
    game.world.scenes.Create("Image", object)->AddComponent<Image>();
    game.world.scenes.Create("Button", object)->AddComponent<Button>();
    game.world.scenes.Create("Camera", object)->AddComponent<Camera>();
    auto filling = object->AddComponent<FillingChildren>();
    for (auto _ : state)
        filling->BuildUp();
}
BENCHMARK(GetComponentInChildren);

}
