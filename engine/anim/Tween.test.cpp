#include "engine/anim/Tween.h"
#include "engine/scene/SceneManager.h"
#include <gmock/gmock.h>

namespace Engine {
namespace {

using testing::ElementsAre;

struct TweenTest : testing::Test {
    World world;
    SceneObject& object = *world.scenes.Create("O");
    std::vector<std::string> story;
    std::function<void()> Note(std::string text) {
        return [this, text] { story.push_back(text); };
    }
    std::vector<std::string> Told() { return std::exchange(story, {}); }
    void Run(double seconds) {
        for (int i = 0, n = int(std::lround(seconds * 60)); i < n; ++i)
            world.Step(1 / 60.0);
    }
    void ExpectAt(Vec3 place, const char* where = "") {
        EXPECT_LT(glm::distance(object.localPosition(), place), 2e-3f)
            << object.localPosition().x << ' ' << object.localPosition().y << ' ' << where;
    }
};

TEST_F(TweenTest, EveryEasingGoesFromStartToEnd) {
    for (int i = 0; i < int(Ease::Flash); ++i) {
        auto ease = Ease(i);
        EXPECT_NEAR(Shape(ease, 0), 0, 1e-4f) << ToText(ease);
        EXPECT_NEAR(Shape(ease, 1), 1, 1e-4f) << ToText(ease);
        if (ToText(ease).starts_with("InOut"))
            EXPECT_NEAR(Shape(ease, 0.5f), 0.5f, 1e-4f) << ToText(ease);
        for (float t = 0.01f; t < 1; t += 0.01f)
            EXPECT_NEAR(Shape(ease, t), Shape(ease, t - 0.01f), 0.35f) << ToText(ease) << ' ' << t;
    }
    EXPECT_GT(Shape(Ease::OutBack, 0.7f), 1.05f);
    EXPECT_NEAR(Shape(Ease::Flash, 0.25f, 2), 0.5f, 1e-4f);
    EXPECT_NEAR(Shape(Ease::Flash, 1, 2), 0, 1e-4f);
}

TEST_F(TweenTest, AMotionEndsExactlyOnceAndOnTime) {
    auto tween = Tween::LocalMove(object, {10, 0, 0}, 0.5f)
                     .Eased(Ease::Linear)
                     .OnComplete(&object, Note("done"))
                     .OnKill(&object, Note("over"));
    Run(0.25);
    ExpectAt({5, 0, 0});
    EXPECT_TRUE(tween.IsActive());
    Run(0.25);
    ExpectAt({10, 0, 0});
    EXPECT_FALSE(tween.IsActive());
    Run(0.5);
    EXPECT_THAT(Told(), ElementsAre("done", "over"));
}

Routine MoveAndWait(SceneObject* o, float* found) {
    Tween::LocalMoveX(*o, 4, 0.5f);
    co_await Seconds{0.5f};
    *found = o->localPosition().x;
    o->SetLocalPosition({7, 0, 0});
}
TEST_F(TweenTest, WhoWaitsAsLongFindsTheMotionAtItsEnd) {
    float found = 0;
    object.StartRoutine(MoveAndWait(&object, &found));
    Run(1);
    EXPECT_EQ(found, 4);
    ExpectAt({7, 0, 0}, "nothing writes after the end");
}

TEST_F(TweenTest, AdditiveMovesSumUp) {
    Tween::MoveBy(object, {4, 0, 0}, 1).Eased(Ease::Linear);
    Tween::MoveBy(object, {0, 2, 0}, 0.5f).Looped(2, Tween::Loop::Yoyo);
    Tween::MoveBy(object, {6, 0, 0}, 1).Eased(Ease::InCubic);
    Tween::PunchPosition(object, {0, 5, 0}, 0.9f, 3, 0.5f);
    Tween::ShakePosition(object, {1, 1, 0}, 0.7f);
    Run(0.3);
    EXPECT_GT(std::abs(object.localPosition().y), 0.1f);
    Run(0.8);
    ExpectAt({10, 0, 0});
}

TEST_F(TweenTest, AxesMoveApart) {
    Tween::LocalMoveX(object, 3, 0.2f);
    Tween::LocalMoveY(object, 5, 0.4f);
    Run(0.5);
    ExpectAt({3, 5, 0});
}

TEST_F(TweenTest, KillingStopsWhereItIsAndCompletingGoesToTheEnd) {
    auto killed = Tween::LocalMove(object, {10, 0, 0}, 1)
                      .Eased(Ease::Linear)
                      .OnComplete(&object, Note("done"))
                      .OnKill(&object, Note("killed"));
    Run(0.5);
    killed.Kill();
    Run(1);
    ExpectAt({5, 0, 0});
    EXPECT_THAT(Told(), ElementsAre("killed"));
    Tween::LocalMove(object, {20, 0, 0}, 1).OnComplete(&object, Note("done"));
    Tween::ScaleTo(object, 3, 1);
    EXPECT_EQ(Tween::KillAll(object, true), 2);
    ExpectAt({20, 0, 0});
    EXPECT_EQ(object.localScale().x, 3);
    EXPECT_THAT(Told(), ElementsAre("done"));
    EXPECT_EQ(Tween::KillAll(object), 0);
}

TEST_F(TweenTest, ACallbackMayEndItsOwnMotion) {
    Tween::Wait(&object, 0.1f)
        .OnComplete(&object,
            [&] {
                story.push_back("done");
                Tween::KillAll(object);
                Tween::LocalMoveX(object, 1, 0.1f);
            })
        .OnKill(&object, Note("over"));
    Run(0.3);
    EXPECT_THAT(Told(), ElementsAre("done", "over"));
    ExpectAt({1, 0, 0});
}

TEST_F(TweenTest, AMotionEndsWithItsTargetAndACallbackWithItsReceiver) {
    auto* other = world.scenes.Create("Other");
    Tween::LocalMoveX(*other, 1, 0.1f).OnComplete(&object, Note("target gone"));
    Tween::LocalMoveX(object, 1, 0.1f).OnComplete(other, Note("receiver gone")).OnComplete(&object, Note("kept"));
    other->DestroyNow();
    Run(0.2);
    EXPECT_THAT(Told(), ElementsAre("kept"));
}

TEST_F(TweenTest, FieldsTurnsAndValues) {
    struct Painted : Object {
        Color color;
        float fill = 0;
    } painted;
    painted.SetWorld(world);
    Tween::To(&painted, painted.color, {0, 0, 0, 0}, 1).Eased(Ease::Linear);
    Tween::To(&painted, painted.fill, 2, 1).Eased([](float t) { return t * t; });
    float value = 0;
    Tween::Value(&painted, 1, 0, 1, [&](float v) { value = v; });
    object.SetLocalAngles({0, 0, 170});
    Tween::RotateTo(object, Vec3(0, 0, -170), 1).Eased(Ease::Linear);
    Run(0.5);
    EXPECT_NEAR(painted.color.a, 0.5f, 1e-3f);
    EXPECT_NEAR(painted.fill, 0.5f, 1e-3f);
    EXPECT_NEAR(value, 0.25f, 1e-3f) << "the default eases out";
    EXPECT_NEAR(std::abs(object.LocalAngles().z), 180, 0.1f) << "the shorter way";
}

TEST_F(TweenTest, TimeScaleDelayAndZeroDuration) {
    world.scheduler.SetTimeScale(0);
    Tween::LocalMoveX(object, 1, 0.2f);
    Tween::LocalMoveY(object, 1, 0.2f).RealTime();
    Run(0.5);
    ExpectAt({0, 1, 0});
    world.scheduler.SetTimeScale(1);
    Run(0.3);
    ExpectAt({1, 1, 0});
    Tween::LocalMove(object, {5, 5, 0}, 0).Delayed(0.5f).OnComplete(&object, Note("once"));
    Run(0.4);
    ExpectAt({1, 1, 0});
    Run(0.2);
    ExpectAt({5, 5, 0});
    EXPECT_THAT(Told(), ElementsAre("once"));
}

TEST_F(TweenTest, SequencesRunInOrder) {
    Tween::Sequence(&object)
        .Append(Tween::LocalMoveX(object, 2, 0.2f).OnComplete(&object, Note("first")))
        .Join(Tween::LocalMoveY(object, 3, 0.1f))
        .Interval(0.2f)
        .Call(&object, Note("call"))
        .Append(Tween::LocalMoveX(object, 6, 0.2f).Eased(Ease::Linear))
        .Insert(0.05f, Tween::ScaleTo(object, 2, 0.1f))
        .OnComplete(&object, Note("done"));
    Run(0.3);
    ExpectAt({2, 3, 0});
    EXPECT_EQ(object.localScale().x, 2);
    EXPECT_THAT(Told(), ElementsAre("first"));
    Run(0.2);
    ExpectAt({4, 3, 0}, "the second move begins where the first has ended");
    EXPECT_THAT(Told(), ElementsAre("call"));
    Run(0.2);
    ExpectAt({6, 3, 0});
    EXPECT_THAT(Told(), ElementsAre("done"));
}

TEST_F(TweenTest, SequencesLoop) {
    auto make = [&](int loops, Tween::Loop loop) {
        object.SetLocalPosition({0, 0, 0});
        return Tween::Sequence(&object)
            .Append(Tween::LocalMoveX(object, 1, 0.1f).Eased(Ease::Linear))
            .Call(&object, Note("turn"))
            .Append(Tween::MoveBy(object, {0, 2, 0}, 0.1f).Eased(Ease::Linear))
            .Looped(loops, loop);
    };
    auto restart = make(-1, Tween::Loop::Restart);
    Run(0.05 + 0.2 * 3);
    ExpectAt({0.5f, 0, 0});
    EXPECT_EQ(Told().size(), 3u);
    restart.Kill();
    make(3, Tween::Loop::Yoyo);
    Run(0.25);
    ExpectAt({1, 1, 0});
    Run(0.1);
    ExpectAt({0.5f, 0, 0});
    Run(0.1);
    ExpectAt({0.5f, 0, 0}, "and forwards again");
    Run(0.2);
    ExpectAt({1, 2, 0});
    EXPECT_EQ(Told().size(), 2u);
}

TEST_F(TweenTest, ChainedMotionsLoseNoTime) {
    int rounds = 0;
    std::function<void()> next = [&] {
        ++rounds;
        Tween::Wait(&object, 0.025f).OnComplete(&object, next);
    };
    next();
    Run(1);
    EXPECT_NEAR(rounds, 41, 1);
}

TEST_F(TweenTest, PathsAreWalkedAtAnEvenPace) {
    Path straight({{0, 0, 0}, {1, 0, 0}, {1, 3, 0}});
    EXPECT_FLOAT_EQ(straight.Length(), 4);
    EXPECT_EQ(straight.At(0.5f), Vec3(1, 1, 0));
    EXPECT_EQ(straight.Direction(0.1f), Vec3(1, 0, 0));
    Path square({{0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {0, 1, 0}}, PathShape::Straight, true);
    EXPECT_EQ(square.At(0.875f), Vec3(0, 0.5f, 0));
    Path smooth({{0, 0, 0}, {1, 0, 0}, {5, 2, 0}, {5, 6, 0}}, PathShape::Smooth);
    for (float t = 0; t < 0.95f; t += 0.05f)
        EXPECT_NEAR(glm::distance(smooth.At(t), smooth.At(t + 0.05f)), smooth.Length() * 0.05f, 0.025f)
            << "a chord is a little shorter than its arc";
    Tween::Along(object, smooth, 1);
    Run(1);
    ExpectAt({5, 6, 0});
    EXPECT_EQ(Path().At(0.5f), Vec3(0));
}

}
}
