#include "engine/anim/AnimatorController.h"
#include "engine/anim/Tween.h"
#include "engine/scene/SceneManager.h"
#include <gmock/gmock.h>

namespace Engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct Picture : Component {
    Color color;
    std::string sprite = "none";
    float fill = 0;
    COMPONENT(Picture, Component)
    REFLECT(color, sprite, fill)
};

struct Listener : Component,
                  StateReporter::IStateEnterHandler,
                  StateReporter::IStateExitHandler,
                  StateReporter::IStateFinishedHandler,
                  IAnimationEvents {
    std::vector<std::string> story;
    std::function<void(std::string)> then;
    std::vector<std::string> Told() { return std::exchange(story, {}); }
    void Tell(std::string what, int hash) {
        for (auto* name : {"Idle", "Tap", "Open", "Loop", "A", "B"})
            if (NameHash(name) == hash)
                what += std::string(" ") + name;
        story.push_back(what);
        if (then)
            then(what);
    }
    void OnStateEntered(int hash) override { Tell("entered", hash); }
    void OnStateExited(int hash) override { Tell("left", hash); }
    void OnStateFinished(int hash) override { Tell("finished", hash); }
    void OnAnimationEvent(const std::string& name, const std::string& argument) override {
        Tell(name + '(' + argument + ')', 0);
    }
    COMPONENT(Listener, Component, StateReporter::IStateEnterHandler, StateReporter::IStateExitHandler,
        StateReporter::IStateFinishedHandler, IAnimationEvents)
};

struct Chooser : StateBehaviour {
    int value = 0;
    REFLECT(value)
    void OnGroupEnter(Animator& a) override { a.SetInt("Way", value); }
};

#define REPORT R"("StateReporter":{"reportStateEnter":true, "reportStateExit":true, "reportStateFinish":true})"
const char* text = R"({
    "parameters":{"Fall":false, "Tap":"trigger", "Way":0, "Speed":1.0, "Start":0.0},
    "clips":{
        "squash":{"length":0.5, "curves":[
            {"path":"Body", "property":"scale.y", "keys":[[0,1],[0.25,0.5],[0.5,1]], "ease":"Linear"},
            {"path":"Body", "property":"color.a", "keys":[[0,1],[0.5,0]], "ease":"Linear"},
            {"path":"Body", "property":"Picture.sprite", "keys":[[0,"one"],[0.25,"two"]]}],
          "events":[{"time":0.25, "call":"Step", "argument":"left"}, {"time":0.5, "call":"End"}]},
        "fall":{"curves":[{"path":"Body", "property":"position.y", "keys":[[0,0],[1,10]], "ease":"Linear"}]},
        "hint":{"curves":[{"path":"Body", "property":"angles.z", "keys":[[0,20],[1,20]]}]},
        "still":{"length":2.0}
    },
    "states":[
        {"name":"Idle", "next":[{"to":"Tap", "when":["Tap"]}]},
        {"name":"Tap", "clip":"squash", "next":"Idle", )" REPORT R"(},
        {"name":"Fall", "clip":"fall", "speed":"Speed", "offset":"Start", "next":[{"to":"Idle", "when":["!Fall"]}]},
        {"name":"Loop", "clip":"squash", "loop":true, "StateReporter":{"reportStateFinish":true}},
        {"name":"A", "group":"Ways", "next":[{"to":"Idle", "when":["Way == 9"]}], )" REPORT R"(},
        {"name":"B", "group":"Ways", )" REPORT R"(}],
    "groups":[{"name":"Ways", "Chooser":{"value":1}, "entry":[{"to":"A", "when":["Way == 0"]}, {"to":"B", "when":["Way > 0.5"]}]}],
    "any":[{"to":"Fall", "when":["Fall"], "blend":0.2}, {"to":"Ways", "when":["Way == 5"]}],
    "layers":[{"name":"Hint", "weight":0, "states":[{"name":"On", "clip":"hint"}]}]
})";

struct AnimatorTest : testing::Test {
    World world;
    std::vector<std::string> log;
    SceneObject& object = *world.scenes.Create("Chip");
    SceneObject& body = *world.scenes.Create("Body", &object);
    Picture& picture = *body.AddComponent<Picture>();
    Listener& listener = *object.AddComponent<Listener>();
    Animator& animator = *object.AddComponent<Animator>();
    AnimatorTest() {
        world.journal.onMessage.Add(&world.journal, [this](Severity, const std::string& line) { log.push_back(line); });
        AddStateBehaviour<Chooser>(world);
        animator.SetController(AnimatorController::Parse(text, "chip.json"));
    }
    ~AnimatorTest() override { EXPECT_THAT(log, ElementsAre()); }
    void Run(double seconds) {
        for (int i = 0, n = int(std::lround(seconds * 60)); i < n; ++i)
            world.Step(1 / 60.0);
    }
};

TEST_F(AnimatorTest, AClipMovesWhatItNamesAndThenLetsGo) {
    Run(0.1);
    EXPECT_EQ(animator.CurrentState(), NameHash("Idle"));
    animator.SetTrigger("Tap");
    Run(0.25);
    EXPECT_NEAR(body.localScale().y, 0.5f, 0.05f);
    EXPECT_NEAR(picture.color.a, 0.5f, 0.05f);
    EXPECT_THAT(listener.Told(), ElementsAre("entered Tap", "Step(left)"));
    EXPECT_EQ(picture.sprite, "two");
    Run(0.3);
    EXPECT_EQ(animator.CurrentState(), NameHash("Idle"));
    EXPECT_THAT(listener.Told(), ElementsAre("finished Tap", "End()", "left Tap"))
        << "finished: its last frame is reached";
    EXPECT_EQ(body.localScale().y, 1);
    EXPECT_EQ(picture.color.a, 1);
    EXPECT_EQ(picture.sprite, "none");
    picture.color.a = 0.3f;
    Run(0.5);
    EXPECT_EQ(picture.color.a, 0.3f) << "left alone while no clip moves it";
    EXPECT_FALSE(animator.GetBool("Tap")) << "the transition has taken it";
}

TEST_F(AnimatorTest, WhatComesLateInAFrameIsPosedBeforeItIsSeen) {
    object.SetActive(false);
    Run(0.1);
    world.onTweens.Add(&listener, [&] {
        object.SetActive(true);
        animator.SetBool("Fall", true);
        animator.SetFloat("Start", 0.5f);
        animator.Play("Fall");
    });
    world.Step(1 / 60.0);
    EXPECT_EQ(body.localPosition().y, 5);
}

TEST_F(AnimatorTest, FinishesAreReportedOnceARound) {
    animator.Play("Loop");
    Run(1.55);
    auto told = listener.Told();
    EXPECT_EQ(std::count(told.begin(), told.end(), "finished Loop"), 3);
    animator.Play("Tap");
    Run(0.2);
    animator.Play("Idle");
    listener.Told();
    Run(0.1);
    EXPECT_THAT(listener.Told(), ElementsAre("left Tap", "finished Tap"));
}

TEST_F(AnimatorTest, ReportsMayPlayAndEndTheirAnimator) {
    listener.then = [&](const std::string& what) {
        if (what == "entered Tap")
            animator.Play("A");
        if (what == "entered A")
            animator.SetController(AnimatorController::Parse(R"({"states":[{"name":"New"}]})", "new.json"));
    };
    animator.SetTrigger("Tap");
    Run(0.1);
    EXPECT_EQ(animator.CurrentState(), NameHash("New"));
    listener.then = [&](const std::string&) { object.DestroyNow(); };
    animator.SetController(AnimatorController::Parse(R"({"states":[{"name":"Idle", )" REPORT "}]}", "new.json"));
    Run(0.1);
    EXPECT_EQ(world.scenes.Find("Chip"), nullptr);
}

TEST_F(AnimatorTest, AnyStateBlendsAndGroupsChoose) {
    animator.SetFloat("Start", 0.5f);
    animator.SetFloat("Speed", 0);
    Run(0.1);
    animator.SetBool("Fall", true);
    Run(0.1);
    EXPECT_NEAR(body.localPosition().y, 2.5f, 0.6f) << "half blended";
    Run(0.2);
    EXPECT_NEAR(body.localPosition().y, 5, 1e-3f);
    EXPECT_FLOAT_EQ(animator.NormalizedTime(), 0.5f);
    animator.SetBool("Fall", false);
    animator.SetInt("Way", 5);
    Run(0.1);
    EXPECT_THAT(listener.Told(), ElementsAre("entered B")) << "the group's behaviour has set the way to 1";
}

TEST_F(AnimatorTest, AControllerMayBlendEveryChange) {
    animator.SetController(AnimatorController::Parse(R"({"blend":0.2, "clips":{
        "low":{"curves":[{"path":"Body", "property":"position.y", "keys":[[0,0]]}]},
        "high":{"curves":[{"path":"Body", "property":"position.y", "keys":[[0,4]]}]}},
        "states":[{"name":"Low", "clip":"low"}, {"name":"High", "clip":"high", "loop":true}]})",
        "new.json"));
    Run(0.1);
    animator.Play("High");
    Run(0.1);
    EXPECT_NEAR(body.localPosition().y, 2, 0.5f) << "half way there";
    Run(0.2);
    EXPECT_NEAR(body.localPosition().y, 4, 1e-3f);
}

TEST_F(AnimatorTest, LayersLieOverEachOther) {
    int hint = animator.LayerIndex("Hint");
    animator.SetTrigger("Tap");
    Run(0.1);
    EXPECT_EQ(body.LocalAngles().z, 0);
    animator.SetLayerWeight(hint, 0.5f);
    Run(0.1);
    EXPECT_NEAR(body.LocalAngles().z, 10, 1e-3f);
    EXPECT_LT(body.localScale().y, 0.9f);
}

TEST_F(AnimatorTest, SpeedClipsAndRebinding) {
    EXPECT_FLOAT_EQ(animator.ClipLength("squash"), 0.5f);
    EXPECT_EQ(animator.ClipLength("none"), 0);
    animator.Play("Tap", 0, 0.5f);
    animator.Advance(0);
    EXPECT_FLOAT_EQ(body.localScale().y, 0.5f);
    animator.speed = 0;
    Run(1);
    EXPECT_FLOAT_EQ(body.localScale().y, 0.5f);
    animator.Rebind();
    EXPECT_EQ(body.localScale().y, 1);
    animator.speed = 1;
    animator.SetClip("squash", "fall");
    animator.Play("Tap");
    Run(0.5);
    EXPECT_NEAR(body.localPosition().y, 5, 0.3f);
    EXPECT_EQ(body.localScale().y, 1);
    object.SetActive(false);
    object.SetActive(true);
    Run(0.1);
    EXPECT_EQ(animator.CurrentState(), NameHash("Idle")) << "deactivating starts anew";
}

TEST_F(AnimatorTest, MistakesNameTheirPlace) {
    auto error = [](const char* json) -> std::string {
        try {
            AnimatorController::Parse(json, "x.json");
            return "none";
        } catch (const JsonError& e) {
            return e.what();
        }
    };
    EXPECT_EQ(error(R"({"states":[{"name":"A","next":"B"}]})"), "x.json: states.0.next: there is no state B");
    EXPECT_EQ(error(R"({"states":[{"name":"A","clip":"c"}]})"), "x.json: states.0.clip: there is no clip c");
    EXPECT_EQ(error(R"({"states":[{"name":"A","next":[{"to":"A","when":["X"]}]}]})"),
        "x.json: states.0.next.0.when.0: there is no parameter X");
    EXPECT_EQ(
        error(R"({"clips":{"c":{"curves":[{"property":"scale","keys":[[0,1,"Fast"]]}]}},"states":[{"name":"A"}]})"),
        "x.json: clips.c.curves.0.keys.0: there is no ease Fast");
    EXPECT_EQ(error("{}"), "x.json: : \"states\" are missing");
    // Millions of rounds a frame, with their events.
    EXPECT_THAT(error(R"({"clips":{"c":{"length":1e-30}},"states":[{"name":"A"}]})"), HasSubstr("clips.c.length: "));
    EXPECT_THAT(error(R"({"states":[{"name":"A","length":1e-30}]})"), HasSubstr("states.0.length: "));
    EXPECT_THAT(error(R"({"states":[{"name":"A","speed":1e30}]})"), HasSubstr("states.0.speed: "));
    EXPECT_THAT(error(R"({"clips":{"c":{"curves":[{"property":"scale","keys":[[NaN,1]]}]}},"states":[{"name":"A"}]})"),
        HasSubstr("clips.c.curves.0.keys.0: a finite number"));
    animator.SetController(AnimatorController::Parse(
        R"({"clips":{"c":{"curves":[{"path":"Tail","property":"scale","keys":[[0,1]]}]}},"states":[{"name":"A","clip":"c","Unknown":{}}]})",
        "x.json"));
    ASSERT_EQ(log.size(), 2u);
    EXPECT_THAT(log[0], HasSubstr("x.json: Unknown: there is no state behaviour"));
    EXPECT_THAT(log[1], HasSubstr("x.json: Tail scale: there is no object Tail below /Chip"));
    log.clear();
}

}
}
