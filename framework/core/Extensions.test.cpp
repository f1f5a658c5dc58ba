#include "framework/core/Extensions.h"
#include "framework/core/ComponentContainer.h"
#include "framework/core/Ranges.h"
#include "framework/core/TestCore.h"
#include "framework/core/Tools.h"
#include "framework/core/TypeReference.h"
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <random>

namespace Bramblewick::ExtensionTests {
using testing::ElementsAre;
using namespace std::chrono_literals;

TEST(Extensions, Sequences) {
    EXPECT_EQ(EnumerableExtension::Median({5, 1, 3}), 3);
    EXPECT_EQ(EnumerableExtension::Median({4, 1, 3, 2}), 2);
    EXPECT_EQ(EnumerableExtension::Median({INT_MAX, INT_MAX}), INT_MAX);
    EXPECT_EQ(EnumerableExtension::Median({}), INT_MIN);
    EXPECT_DOUBLE_EQ(EnumerableExtension::Dispersion({2, 4, 4, 4, 5, 5, 7, 9}), 2);
    std::vector<int> five{1, 2, 3, 4, 5};
    EXPECT_THAT(EnumerableExtension::TakeLast(five, 2), ElementsAre(4, 5));
    EXPECT_EQ(EnumerableExtension::TakeLast(five, 9), five);
    Random random;
    EXPECT_THAT(EnumerableExtension::OrderByRandom(five, random), testing::UnorderedElementsAreArray(five));
    EXPECT_THROW(EnumerableExtension::Random(std::vector<int>(), random), Lodestar::InvalidOperationException);
}

TEST(Extensions, Dictionaries) {
    using Map = std::map<std::string, int>;
    Map map{{"a", 1}};
    DictionaryExtension::SwapKeys(map, "a", "b", 0);
    EXPECT_EQ(map, (Map{{"b", 1}}));
    EXPECT_FALSE(DictionaryExtension::SwapValues(map, "a", "b"));
    EXPECT_THROW(DictionaryExtension::AddRange(map, {{"b", 2}}, false), Lodestar::ArgumentException);
    DictionaryExtension::AddRange(map, {{"b", 2}, {"c", 3}}, true);
    EXPECT_TRUE(DictionaryExtension::SwapValues(map, "b", "c"));
    EXPECT_EQ(map, (Map{{"b", 3}, {"c", 2}}));
}

TEST(Extensions, Durations) {
    EXPECT_EQ(TimeSpanExtension::ToPrintableText(1h + 2min + 3s), "1:02");
    EXPECT_EQ(TimeSpanExtension::ToPrintableText(4min + 5s), "4:05");
    EXPECT_EQ(TimeSpanExtension::ToPrintableText(4min + 6s, true), "4 06");
    EXPECT_EQ(TimeSpanExtension::ToPrintableText(24h + 6s), "0:06");
}

TEST(Extensions, Versions) {
    EXPECT_EQ(Tools::CompareVersions("1.2.10", "1.2.9", 3), 1);
    EXPECT_EQ(Tools::CompareVersions("1.2.10", "1.2.9", 2), 0);
    EXPECT_EQ(Tools::CompareVersions("0.9.0.0", "1.0.0.0", 4), -1);
    EXPECT_EQ(Tools::CompareVersions("1.x", "1.0", 4), -1);
    bool different = false;
    EXPECT_EQ(Tools::CompareVersions("1.2", "1.3.0", different, 4), 0);
    EXPECT_TRUE(different);
}

TEST(Tools, FoldersOfContentAreCopiedNamedAndDeleted) {
    namespace fs = std::filesystem;
    const std::string root = testing::TempDir() + "tools-" + std::to_string(std::random_device{}());
    fs::create_directories(root + "/from/deep");
    std::ofstream(root + "/from/deep/file") << "text";
    Tools::CopyDirectory(root + "/from", root + "/to");
    EXPECT_TRUE(fs::exists(root + "/to/deep/file"));
    EXPECT_THROW(Tools::CopyDirectory(root + "/from", root + "/to"), std::runtime_error) << "it would overwrite";
    Tools::DeleteDirectoryContents(root + "/to");
    EXPECT_TRUE(fs::is_empty(root + "/to"));
    Tools::DeleteDirectory(root);
    EXPECT_FALSE(fs::exists(root));
    EXPECT_THROW(Tools::DeleteDirectory(root), std::runtime_error);
    EXPECT_EQ(Tools::GetBundlePath("Assets/Content/Farm/Animals/Sheep/x"), "farm/animals");
    EXPECT_EQ(Tools::GetBundlePath("Assets/Content/Match/x"), "match");
}

TEST(Tools, DurationsShowTheirTwoLargestUnits) {
    struct Texts {
        std::string Get(const std::string& key, int first, int second) const {
            return key.substr(12) + ' ' + std::to_string(first) + ' ' + std::to_string(second);
        }
    } texts;
    EXPECT_EQ(Tools::GetTimeString(texts, 24h + 5min, true), "only_days 1 0");
    EXPECT_EQ(Tools::GetTimeString(texts, 24h + 5min), "days 1 0");
    EXPECT_EQ(Tools::GetTimeString(texts, 2h + 30min + 10s, true), "hours 2 30");
    EXPECT_EQ(Tools::GetTimeString(texts, 45s, true), "seconds 45 0");
}

TEST(Tools, AnglesAndBits) {
    EXPECT_EQ(Tools::ClampAngle(540), 180);
    EXPECT_EQ(Tools::ClampAngle(-190), 170);
    EXPECT_EQ(Tools::AngleDiff(350, 10), 20);
    EXPECT_EQ(Tools::AngleDiffRaw(10, 350), 20);
    EXPECT_EQ(Tools::AngleDiffRaw(350, 10), -20);
    EXPECT_FLOAT_EQ(Tools::Angle({1, 5, 0}), 90);
    for (auto [value, digit] : {std::pair{0, 0}, {1, 0}, {12, 3}, {-1, 31}})
        EXPECT_EQ(Tools::GetLastMeaningDigit(value), digit);
}

enum class Side { Left, Right };
ENUM(Side, Left, Right)

TEST(Chance, StaysInItsBounds) {
    Random random(2);
    int firsts = 0;
    std::set<int> seen;
    for (int i = 0; i < 6000; ++i) {
        firsts += RandomUtils::GetIndexByWeight(std::vector{0, 5}, random) == 0;
        seen.insert(IntRange{2, 5}.Random(random));
        EXPECT_TRUE((FloatRange{2, 5}.IsInside(FloatRange{2, 5}.Random(random))));
    }
    EXPECT_NEAR(firsts, 1000, 150);  // one of six; five times the deviation
    EXPECT_THAT(seen, ElementsAre(2, 3, 4));
    EXPECT_EQ(RandomUtils::GetIndexByWeight(std::vector{0, 0}, random), 0);
    EXPECT_EQ(RandomUtils::GetIndexByWeight(std::vector<int>(), random), -1);
    EXPECT_EQ(EnumTools<Side>::RandomExcluding({Side::Left}, random), Side::Right);
    EXPECT_EQ(EnumTools<Side>::RandomExcluding({Side::Left, Side::Right}, random), Side::Left);
}

struct Pattern {
    virtual ~Pattern() = default;
    virtual World* Where() { return nullptr; }
};
struct Cross : Object, Pattern {
    Dependency<World> home{this};
    World* Where() override { return home.get(); }
};

TEST(TypeReference, MakesOnlyWhatIsRegistered) {
    Lodestar::TestCore game({[](Injectables& m) { m.Record<Cross, Pattern>(); }});
    auto list = FromJson<std::vector<TypeReference>>(
        R"([" Bramblewick.ExtensionTests.Cross, Assembly, Version=1", "Bramblewick.Gone", ""])");
    EXPECT_EQ(list[0].GetObject<Pattern>(game.world)->Where(), &game.world);
    EXPECT_TRUE(list[0].Is<Cross>());
    EXPECT_EQ(list[0].ToText(game.world), "Cross");
    EXPECT_EQ(list[1].ToText(game.world), "Null Type Reference");
    EXPECT_THROW(list[1].GetObject<Pattern>(game.world), Lodestar::InvalidOperationException);
    EXPECT_FALSE(list[2].IsValueNotEmpty());
}

TEST(ComponentContainer, KeepsTheFirstOfEachType) {
    DictComponentContainer bag;
    int one = 1, two = 2;
    EXPECT_EQ(bag.AddComponent(&one), &one);
    EXPECT_EQ(bag.AddComponent(&two), nullptr);
    bag.RemoveComponent(&two);
    EXPECT_EQ(bag.GetComponent<int>(), &one);
    bag.RemoveComponent(&one);
    EXPECT_EQ(bag.GetComponent<int>(), nullptr);
}

}
