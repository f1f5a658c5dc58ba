#include "match3/model/Match3Settings.h"
#include "match3/model/ViewController.h"
#include <gtest/gtest.h>

namespace Bramblewick::AnimationQueue {

using Push = AbstractAnimationQueue::Push;

struct Queue : testing::Test {
    Timeline time;
    AbstractAnimationQueue queue{time};
    int sum = 0;
    std::string heard;  // letters in the order in which they were called
    void SetUp() override { queue.sum = &sum; }

    AnimationEvents& Start(char name, Push push, Duration duration = {0, {0.1f}, 0}, int clearsAt = -1) {
        auto& a = queue.Make();
        a.time = duration;
        queue.Start(a, push, clearsAt);
        return a.events.OnFinish([this, name] { heard += name; });
    }
    void Run(double seconds) {
        for (int i = 0; i < int(seconds * Timeline::stepsPerSecond + 0.5); ++i)
            time.Step();
    }
};

TEST_F(Queue, CallsEachMomentAtItsTime) {
    std::string moments;
    auto note = [&](const char* what) {
        return [&moments, what, this] { moments += what + std::to_string(time.Now()) + " "; };
    };
    Start('a', Push::AddInstantly, {0.2f, {0.3f, 0.1f}, 0.4f})
        .OnStart(note("start"))
        .OnIteration(0, note("first"))
        .OnIteration(1, note("second"))
        .OnIteration(3, note("never"))
        .OnFinish(note("finish"))
        .AfterAll(note("over"));
    Run(2);
    EXPECT_EQ(moments, "start12 first30 second36 finish36 over60 ");
}

TEST_F(Queue, CountsByTheWayItWasPushed) {
    struct {
        Push push;
        int atOnce, nextStep;
    } cases[] = {{Push::Add, 1, 1}, {Push::AddInstantly, 1, 1}, {Push::PushThrough, 0, 1}, {Push::PushNotCount, 0, 0}};
    for (auto& c : cases) {
        Start('a', c.push);
        EXPECT_EQ(sum, c.atOnce) << int(c.push);
        time.Step();
        EXPECT_EQ(sum, c.nextStep) << int(c.push);
        Run(1);
        EXPECT_EQ(sum, 0) << int(c.push);
    }
}

TEST_F(Queue, SequentialOnesWaitForEachOtherAndParallelOnesForNobody) {
    Start('a', Push::Add, {0, {0.3f}, 0});
    Start('b', Push::Add, {0, {0.1f}, 0});
    Start('c', Push::PushThrough, {0, {0.2f}, 0});
    EXPECT_EQ(sum, 2);
    Run(1);
    EXPECT_EQ(heard, "cab");
}

TEST_F(Queue, WhatTakesNoTimeIsOverInsideTheCall) {
    bool late = false;
    Start('a', Push::AddInstantly, {0, {0}, 0}).AfterAll([&] { late = true; });
    EXPECT_EQ(sum, 0);
    EXPECT_FALSE(queue.IsAnimationGoing());
    Run(1);
    EXPECT_FALSE(late) << "nothing is replayed for who comes too late";
}

TEST_F(Queue, StoppedAnimationsCallNobodyAndGiveTheirCountBack) {
    Start('a', Push::AddInstantly);
    Start('b', Push::Add);
    Start('c', Push::PushThrough);
    time.Step();
    EXPECT_EQ(sum, 3);
    queue.Stop();
    EXPECT_EQ(sum, 0);
    Run(1);
    EXPECT_EQ(heard, "");
    queue.sum = &sum;
    Start('d', Push::Add);  // and it can be used again
    Run(1);
    EXPECT_EQ(heard, "d");
}

TEST_F(Queue, ADismissalDropsWhatWaitsBehindIt) {
    Start('a', Push::AddInstantly, {0, {0.5f}, 0});
    Start('b', Push::Add);
    Start('c', Push::PushThrough, {0, {0.1f}, 0}, 1);
    Run(1);
    EXPECT_EQ(heard, "ca");
    EXPECT_EQ(sum, 0);
}

TEST_F(Queue, AnAnimationThatFailsDoesNotHoldTheLevelUp) {
    Start('a', Push::Add).OnIteration(0, [] { throw std::runtime_error("broken effect"); });
    Start('b', Push::Add);
    EXPECT_THROW(Run(1), std::runtime_error);
    Run(1);
    EXPECT_EQ(heard, "b");
    EXPECT_EQ(sum, 0);
}

TEST_F(Queue, HandlesJoinAndFollow) {
    AbstractAnimationQueue other(time);
    auto second = [&]() -> AnimationEvents& {
        auto& a = other.Make();
        a.time = {0, {0.2f}, 0};
        other.Start(a, Push::Add);
        return a.events;
    };
    std::string joined;
    SynchronizedEvents(Start('a', Push::Add, {0, {0.5f}, 0}), second())
        .OnStart([&] { joined += "s"; })
        .OnFinish([&] { joined += "f"; })
        .AfterAll([&] { joined += "o"; });
    Run(0.4);
    EXPECT_EQ(joined, "s");
    Run(0.2);
    EXPECT_EQ(joined, "sfo");
    joined.clear();
    EventsSequence(Start('b', Push::Add), second).OnStart([&] { joined += "s"; }).OnFinish([&] { joined += "f"; });
    Run(0.2);
    EXPECT_EQ(joined, "s");
    Run(0.2);
    EXPECT_EQ(joined, "sf");
}

TEST(AnimationDurations, TellWhichValueHasTheWrongNumberOfSteps) {
    auto durations = Match3::Match3Assets::Read("assets/resources")->durations;
    EXPECT_NO_THROW(durations.Check());
    durations.chips.swap.Durations = {0.1f};
    durations.field.seeker.Durations = {0.1f, 0.1f};
    try {
        durations.Check();
        ADD_FAILURE() << "a swap of one step passed";
    } catch (const std::runtime_error& e) {
        EXPECT_NE(std::string(e.what()).find("chips.swap"), std::string::npos);
        EXPECT_NE(std::string(e.what()).find("field.seeker"), std::string::npos);
    }
    auto time = durations.AddExplosionTime({0, {0.3f}, 0}, 4, 1);
    EXPECT_FLOAT_EQ(time.Before, 0.16f);
    EXPECT_FLOAT_EQ(time.After, 0.04f);
}

}
