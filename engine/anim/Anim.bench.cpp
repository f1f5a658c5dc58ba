/*
 * Measures the microseconds that a World::Step takes under three loads: a thousand looping moves,
 * a thousand short moves started anew in each iteration, and a hundred animators that share one
 * controller. In the first and last the objects are made before the timed loop, so only stepping
 * counts; the second times the starting as well.
 */
#include "engine/anim/AnimatorController.h"
#include "engine/anim/Tween.h"
#include "engine/scene/SceneManager.h"
#include <benchmark/benchmark.h>

namespace Engine {
namespace {

void FrameWith1000Tweens(benchmark::State& state) {
    World world;
    for (int i = 0; i < 1000; ++i)
        Tween::LocalMove(*world.scenes.Create("o"), {1, 2, 0}, 1).Looped(-1, Tween::Loop::Yoyo);
    for (auto _ : state)
        world.Step(0.01);
}
BENCHMARK(FrameWith1000Tweens)->Unit(benchmark::kMicrosecond);

void Start1000TweensWithCallback(benchmark::State& state) {
    World world;
    auto& object = *world.scenes.Create("o");
    int done = 0;
    for (auto _ : state) {
        for (int i = 0; i < 1000; ++i)
            Tween::MoveBy(object, {1, 0, 0}, 0.01f).OnComplete(&object, [&done] { ++done; });
        // The step is twice the tweens' 0.01, so that those started just above can end and call
        // back within the same iteration.
        world.Step(0.02);
    }
    state.SetItemsProcessed(done);
}
BENCHMARK(Start1000TweensWithCallback)->Unit(benchmark::kMicrosecond);

void FrameWith100Animators(benchmark::State& state) {
    World world;
    auto controller = AnimatorController::Parse(R"({"clips":{"breathe":{"curves":[
        {"property":"scale.x","keys":[[0,1],[1,1.1],[2,1]]}, {"property":"scale.y","keys":[[0,1],[1,0.9],[2,1]]}, {"property":"angles.z","keys":[[0,0],[1,5],[2,0]]}]}},
        "parameters":{"Fall":false}, "any":[{"to":"Fall","when":["Fall"]}],
        "states":[{"name":"Idle","clip":"breathe","loop":true}, {"name":"Fall"}]})",
        "bench");
    for (int i = 0; i < 100; ++i)
        world.scenes.Create("o")->AddComponent<Animator>()->SetController(controller);
    for (auto _ : state)
        world.Step(0.01);
}
BENCHMARK(FrameWith100Animators)->Unit(benchmark::kMicrosecond);

}
}
