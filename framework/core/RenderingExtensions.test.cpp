/*
 * Checks the rectangle cuts, the renderer and effect helpers, the state machine's hooks and the
 * weighted animator selectors. Painted and Waiting give the helpers a renderer and a behaviour to
 * work on; Animal and Named write what their hooks do into a story that is compared in order. Time
 * moves by explicit steps of the world or the animator.
 */
#include "framework/core/RenderingExtensions.h"
#include "engine/anim/AnimatorController.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/RectExtension.h"
#include "framework/core/StateMachine.h"
#include "framework/core/TestCore.h"
#include "framework/core/TransitionSelectors.h"
#include <gmock/gmock.h>

namespace Bramblewick {
namespace {

using namespace Extensions;
using testing::ElementsAre;

TEST(RectExtension, SplitsAndCuts) {
    // The gap comes off each part but the last: 100 / 3 is 33.3, less 4 is 29.3, here in whole
    // units 29, 29 and 33. The vertical split below keeps the fractions.
    EXPECT_THAT(SplitHorizontally({0, 0, 100, 20}, 3, 4),
        ElementsAre(Rect{0, 0, 29, 20}, Rect{33, 0, 29, 20}, Rect{66, 0, 33, 20}));
    EXPECT_THAT(SplitHorizontally({0, 0, 100, 20}, std::vector<float>{1, 3}),
        ElementsAre(Rect{0, 0, 25, 20}, Rect{25, 0, 75, 20}));
    auto rows = SplitVertically({0, 0, 20, 100}, 3, 4);
    EXPECT_NEAR(rows[0].height, 29.333f, 1e-3f);
    EXPECT_NEAR(rows[2].height, 33.333f, 1e-3f);
    EXPECT_TRUE(SplitVertically({0, 0, 20, 100}, 0).empty());
    EXPECT_THAT(CutFromLeft({0, 0, 100, 50}, 30, 5), ElementsAre(Rect{0, 0, 30, 50}, Rect{35, 0, 65, 50}));
    EXPECT_THAT(CutFromRight({0, 0, 100, 50}, 30, 5), ElementsAre(Rect{70, 0, 30, 50}, Rect{0, 0, 65, 50}));
    EXPECT_THAT(CutFromTop({0, 0, 100, 50}, 10, 5), ElementsAre(Rect{0, 0, 100, 10}, Rect{0, 15, 100, 35}));
    EXPECT_THAT(CutFromBottom({0, 0, 100, 50}, 10, 5), ElementsAre(Rect{0, 40, 100, 10}, Rect{0, 0, 100, 35}));
    // Left 1, right 2, top 3, bottom 4: 100 - 3 = 97 wide and 50 - 7 = 43 high.
    EXPECT_EQ(CutBorder({0, 0, 100, 50}, 1, 2, 3, 4), (Rect{1, 3, 97, 43}));
    EXPECT_EQ(Consolidate({0, 0, 10, 10}, {20, -5, 5, 5}), (Rect{0, -5, 25, 15}));
    EXPECT_EQ(Remove(Add({0, 0, 10, 10}, 3), 3), (Rect{0, 0, 10, 10}));
    // Three columns share the 90, 30 each; cell 4 is the second of the second row, so x and y are
    // 10 + 30 = 40.
    EXPECT_EQ(Grid({10, 10, 90, 0}, 5, 3)[4], (Rect{40, 40, 30, 30}));
}

struct Painted : Renderer {
    void Draw(Painter&) override {}
    COMPONENT(Painted, Renderer)
};
struct Waiting : Component {
    COMPONENT(Waiting, Component)
};

TEST(RenderingExtensions, LeaveTheMaterialAloneAndTimeEffects) {
    World world;
    auto& object = *world.scenes.Create("O");
    auto& painted = *object.AddComponent<Painted>();
    SetColor(painted, " ", {0.1f, 0.2f, 0.3f, 1});
    SetAlpha(painted, 0.5f);
    EXPECT_EQ(painted.Properties().GetColor("_Color"), (Color{0.1f, 0.2f, 0.3f, 0.5f}));

    auto& waiting = *object.AddComponent<Waiting>();
    auto& effect = *world.scenes.Create("Fx", &object)->AddComponent<ParticleSystem>();
    effect.object().SetActive(false);
    effect.settings.duration = 0.3f;
    std::vector<std::string> story;
    PlayAutoSwitching(effect, waiting, [&] { story.push_back("start"); }, [&] { story.push_back("end"); });
    EXPECT_EQ(GetFXDuration(object), 0.3f);
    // 30 steps of 1/60 s make 0.5 s, past the effect's 0.3 s.
    for (int i = 0; i < 30; ++i)
        world.Step(1 / 60.0);
    EXPECT_THAT(story, ElementsAre("start", "end"));
    EXPECT_FALSE(effect.object().ActiveSelf());
    // The effect has been switched off by now, and an inactive one doesn't count.
    EXPECT_EQ(GetFXDuration(object), 0);
    effect.settings.loop = true;
    PlayAutoSwitching(effect, waiting, [&] { story.push_back("never"); });
    EXPECT_FALSE(effect.object().ActiveSelf());

    EXPECT_EQ(Set({1, 2, 3}, 9, {0, 2}), Vec3(9, 2, 9));
    // Fetched before DestroyChildren, and usable until the step below ends the frame.
    auto* child = GetChildren(object).at(0);
    DestroyChildren(object);
    EXPECT_FALSE(child->ActiveSelf());
    world.Step(0.01);
    EXPECT_TRUE(object.children().empty());
}

enum class Call { Stand, Run };
struct Animal : StateMachine<Call> {
    std::vector<std::string> story;
    void Start(StatePtr first) {
        SetCurrentState(std::move(first));
        CurrentState()->OnStart({});
    }
};
struct Named : State<Call> {
    std::string name;
    Named(Animal& a, std::string n) : State(a), name(std::move(n)) {}
    void Tell(std::string what) { static_cast<Animal&>(GetStateMachine()).story.push_back(name + ' ' + what); }
    void OnStart(const std::any& args) override {
        // Empty args, as Animal::Start passes them, fail the type check, which logs the warning
        // the test looks for at its end.
        Tell(TypeIsRight<int>(args) ? "start " + std::to_string(std::any_cast<int>(args)) : "start");
    }
    void OnFinish() override { Tell("finish"); }
    void OnFinishWith(const std::any& args) override {
        Tell("finish with " + std::to_string(std::any_cast<int>(args)));
    }
    void EventHandler(Call event, const std::any&) override {
        if (event != Call::Run)
            return;
        // The 3 becomes the new state's start argument; with no finish argument given, the old one
        // gets OnFinish rather than OnFinishWith.
        GetStateMachine().ChangeState(std::make_shared<Named>(static_cast<Animal&>(GetStateMachine()), "run"), 3);
        Tell("still here");  // replaced, but not freed under its own feet
    }
};

TEST(StateMachine, HooksRunInOrder) {
    Lodestar::TestCore game({});
    game.core.CreateCore();
    Animal animal;
    animal.Start(std::make_shared<Named>(animal, "idle"));
    animal.EventHandler(Call::Stand);
    animal.EventHandler(Call::Run);
    // 1 goes to the start of "sleep", 2 to the finish of "run".
    animal.ChangeState(std::make_shared<Named>(animal, "sleep"), 1, 2);
    EXPECT_THAT(animal.story,
        ElementsAre(
            "idle start", "idle finish", "run start 3", "idle still here", "run finish with 2", "sleep start 1"));
    EXPECT_EQ(game.log.back(), "warning: Arguments type is not \"int\"");
}

TEST(TransitionSelectors, ChooseByWeight) {
    World world;
    AddTransitionSelectors(world);
    auto& animator = *world.scenes.Create("A")->AddComponent<Animator>();
    animator.SetController(AnimatorController::Parse(R"({"parameters":{"Way":0, "Any":0}, "states":[
        {"name":"Wait", "length":0.01, "WeightTransitionSelector":{"fieldHash":"Way","weights":[0,5]}, "RandomTransitionSelector":{"fieldHash":"Any","limit":3}, "next":"Back"},
        {"name":"Back", "length":0.01, "next":"Wait"}]})",
        "test"));
    int ways[2] = {}, any[3] = {};
    for (int i = 0; i < 6000; ++i) {
        // 0.02 s covers both states of 0.01 s, so each round passes through Wait and picks anew.
        animator.Advance(0.02f);
        ++ways[animator.GetInt("Way")];
        ++any[animator.GetInt("Any")];
    }
    EXPECT_NEAR(ways[0], 1000, 150) << "one chance in six";  // five standard deviations
    // A limit of 3 gives 0, 1 and 2, about 6000 / 3 = 2000 times each.
    for (int n : any)
        EXPECT_NEAR(n, 2000, 200);
}

}
}
