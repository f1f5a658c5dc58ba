#include "framework/core/EngineDictionary.h"
#include "engine/base/Json.h"
#include <gmock/gmock.h>

namespace Bramblewick {
namespace {

template <class F> std::string Complaint(F&& act) {
    try {
        act();
    } catch (const std::logic_error& error) {
        return error.what();
    }
    return "";
}

TEST(EngineDictionary, TakesNoKeyTwiceAndSetsNoneThatIsMissing) {
    EngineDictionary<std::string, int> prices;
    prices.Add("shovel", 30);
    prices.Add("glove", 50);
    EXPECT_EQ(Complaint([&] { prices.Add("shovel", 1); }), "Key \"shovel\" is already exists");
    EXPECT_EQ(Complaint([&] { prices.Set("bomb", 1); }), "Key \"bomb\" is not found");
    EXPECT_EQ(Complaint([&] { prices.At("bomb"); }), "Key \"bomb\" is not found");
    prices.Set("glove", 60);
    EXPECT_THAT(prices.Keys(), testing::ElementsAre("shovel", "glove"));
    EXPECT_THAT(prices.Values(), testing::ElementsAre(30, 60));
    EXPECT_TRUE(prices.Contains({"glove", 60}));
    EXPECT_FALSE(prices.Contains({"glove", 50}));
    EXPECT_FALSE(prices.Remove("bomb"));
    EXPECT_TRUE(prices.Remove("shovel"));
    int value = 7;
    EXPECT_FALSE(prices.TryGetValue("shovel", value));
    EXPECT_EQ(value, 0);
    EXPECT_EQ(ToJson(prices), R"({"list":[{"key":"glove","value":60}]})");
}

TEST(EngineDictionary, GivesTheFirstOfTwoThatADesignerHasWritten) {
    auto prices = FromJson<EngineDictionary<std::string, int>>(
        R"({"list":[{"key":"a","value":1},{"key":"a","value":2},{"key":"b","value":3}]})");
    EXPECT_EQ(prices.At("a"), 1);
    EXPECT_TRUE(prices.Remove("a"));
    EXPECT_THAT(prices.Keys(), testing::ElementsAre("b"));
}

}
}
