#include "engine/base/Journal.h"
#include "engine/base/Math.h"
#include "engine/base/Random.h"
#include <gtest/gtest.h>
#include <set>

namespace BaseTests {
using namespace Engine;

TEST(Random, SameSeedSameNumbersAndAllOfTheRange) {
    Random a(3), b(3), c(4);
    std::set<int> seen;
    bool differs = false;
    for (int i = 0; i < 1000; ++i) {
        int value = a.Range(-2, 3);
        EXPECT_EQ(value, b.Range(-2, 3));
        differs |= value != c.Range(-2, 3);
        seen.insert(value);
        float part = a.Range(1.0f, 2.0f);
        EXPECT_TRUE(part >= 1 && part <= 2);
        b.Next();
    }
    EXPECT_TRUE(differs);
    EXPECT_EQ(seen, (std::set{-2, -1, 0, 1, 2}));
    EXPECT_EQ(a.Range(5, 5), 5);
    int wide = a.Range(INT_MIN, INT_MAX);
    EXPECT_LT(wide, INT_MAX);
}

TEST(Journal, ABoundaryHoldsEvenWhenAListenerFails) {
    Journal journal;
    std::vector<std::string> lines;
    journal.onMessage.Add(&journal, [&](Severity s, const std::string& text) {
        lines.push_back(std::to_string(int(s)) + text);
        throw 1;
    });
    journal.Exception("routine", std::make_exception_ptr(std::runtime_error("no hay")));
    journal.Exception("routine", std::make_exception_ptr(5));
    EXPECT_EQ(lines, (std::vector<std::string>{"3routine: no hay", "3routine: unknown exception"}));
}

TEST(Color, Texts) {
    EXPECT_EQ(Color::Parse("#336699").ToText(), "#336699FF");
    EXPECT_EQ((Color{2, -1, 0.5f, 0}).ToText(), "#FF008000");
    for (auto text : {"#12345", "336699", "#12345g", "#-12345", ""})
        EXPECT_THROW(Color::Parse(text), std::runtime_error) << text;
}

}
