#include "framework/core/Callback.h"
#include <gtest/gtest.h>

using Bramblewick::Callback;

namespace {
struct Receiver : Engine::Object {};
}

TEST(Callback, EndsWithItsReceiver) {
    int calls = 0;
    Receiver receiver;
    Callback<int> callback{&receiver, [&](int by) { calls += by; }};
    callback(2);
    EXPECT_EQ(calls, 2);

    receiver.End();
    EXPECT_FALSE(callback);
    callback(1);
    EXPECT_EQ(calls, 2);
}

TEST(Callback, MayReplaceItselfWhileItRuns) {
    Receiver receiver;
    std::string heard;
    Callback<> callback;
    callback = {&receiver, [&, text = std::string("a text longer than fits into the callback itself")] {
                    callback = {};
                    heard = text;
                }};
    callback();
    EXPECT_EQ(heard, "a text longer than fits into the callback itself");
    callback();
}
