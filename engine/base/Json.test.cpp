/*
 * Pins down the JSON rules: exact texts for each kind of value, the wording of errors, and the
 * limits on depth and memory. Values go to text and back through both readers, straight from the
 * text and by way of a Json tree, and the texts are compared. Small records at the top cover
 * inheritance, shared and sole ownership, cycles and recursion. Two tests use random input from
 * fixed seeds, one against the standard library's number formatting and one on damaged texts.
 */
#include "engine/base/Json.h"
#include "engine/base/Math.h"
#include "engine/base/Random.h"
#include <cfloat>
#include <cmath>
#include <cstring>
#include <gmock/gmock.h>
#include <limits>

namespace JsonTests {
using namespace Engine;
using testing::HasSubstr;

// The gap before 7 leaves values without a name, such as the 3 that must not be written further
// down.
enum class AnimalType : std::uint8_t { Cow, Sheep, Horse = 7 };
ENUM(AnimalType, Cow, Sheep, Horse)
enum class Trait { None = 0, Woolly = 1, Fast = 2, Shy = 4 };
// The values are single bits, so Trait(5) is 1 | 4 and is written as "Woolly,Shy".
FLAGS(Trait, None, Woolly, Fast, Shy)

struct Animal {
    AnimalType type{};
    std::string name = "unnamed";
    float hearts = 0.5f;
    REFLECT(type, name, hearts)
    virtual ~Animal() = default;
};
// Its own members are written before those of Animal, and bell is left out while it is empty.
struct Cow : Animal {
    int milk = 0;
    std::optional<std::string> bell;
    REFLECT_WITH(Animal, milk, bell)
    OPTIONAL(bell)
};
// Derives from Animal but is missing from Known(), so neither reading nor writing may accept it
// behind a pointer.
struct Stranger : Animal {
    REFLECT_WITH(Animal)
};
// Two pointers that can share one object and one that can't, which is what "$ref" has to tell
// apart.
struct Pen {
    std::shared_ptr<Animal> first, second;
    std::unique_ptr<Animal> third;
    REFLECT(first, second, third)
};
// Can point back to itself through others, so a "$ref" may name an object whose members are still
// being read.
struct Ring {
    std::shared_ptr<Ring> next;
    int id = 0;
    REFLECT(next, id)
};
// Contains its own type, so a text can nest it to whatever depth it likes.
struct Nest {
    std::vector<Nest> in;
    REFLECT(in)
};
// One member for each kind of value, with the limits of the integer types among the defaults. The
// member odd is written as "class", a name that C++ wouldn't allow for it.
struct Everything {
    bool flag = true;
    std::int8_t i8 = -128;
    std::uint64_t u64 = UINT64_MAX;
    std::int64_t i64 = INT64_MIN;
    double real = 3;
    char letter = 'e';
    std::vector<int> list{1, 2};
    std::array<std::uint8_t, 2> pair{3, 4};
    std::map<AnimalType, int> counts{{AnimalType::Cow, 2}, {AnimalType::Horse, 1}};
    std::map<int, std::string> texts{{3, "c"}};
    std::map<std::string, int> none;
    std::optional<int> empty, full = 5;
    Trait traits = Trait(5);
    Vec2 place{1, 0.1f};
    Color color{1, 0, 0, 1};
    int odd = 1;
    REFLECT(flag, i8, u64, i64, real, letter, list, pair, counts, texts, none, empty, full, traits, place, color, odd)
    RENAMED(odd, "class")
};

// Gives the message of the JsonError, or "no error". Another kind of exception passes through and
// fails the test.
template <class T> std::string ErrorOf(std::string_view text, const JsonOptions& options = {}) {
    try {
        FromJson<T>(text, options);
    } catch (const JsonError& error) {
        return error.what();
    }
    return "no error";
}
// Cow may stand for Animal and for itself, and nothing else is registered.
Records Known() {
    Records records;
    records.Add<Cow, Animal>();
    return records;
}

TEST(Json, WritesEachKindByTheRulesAndReadsItBack) {
    std::string text =
        R"({"flag":true,"i8":-128,"u64":18446744073709551615,"i64":-9223372036854775808,"real":3.0,"letter":"e",)"
        R"("list":[1,2],"pair":[3,4],"counts":{"Cow":2,"Horse":1},"texts":[{"Key":3,"Value":"c"}],"none":{},"empty":null,"full":5,)"
        R"("traits":"Woolly,Shy","place":[1.0,0.1],"color":"#FF0000FF","class":1})";
    EXPECT_EQ(ToJson(Everything{}), text);
    // Starts with other contents, so that reading has to replace them: the three 9s, the entry in
    // none and the 7 in empty must all be gone afterwards.
    Everything blank{false, 0, 0, 0, 0, 'x', {9, 9, 9}, {}, {}, {}, {{"a", 1}}, 7, {}, {}, {}, {}, 0};
    ReadJson(TypeOf<Everything>(), &blank, text);
    EXPECT_EQ(ToJson(blank), text);
    // The same text by way of the tree, which must follow the same rules as the direct reader.
    EXPECT_EQ(ToJson(Json::Parse(text).As<Everything>()), text);
    EXPECT_EQ(Json::Parse(text).Print(), text);
    // Indenting adds blanks only, so parsing the indented text and printing it compactly gives the
    // first text again.
    EXPECT_EQ(Json::Parse(Json::Parse(text).Print(true)).Print(), text);
}

// Plain notation runs from 0.0001 to below 1E+15. Seven digits turn the float 16777216 into
// 16777220.0, while FLT_MAX gets 15 digits and so comes back exactly.
TEST(Json, Numbers) {
    const std::pair<double, const char*> reals[] = {{3, "3.0"}, {-0.0, "-0.0"}, {0.1, "0.1"}, {1e20, "1E+20"},
        {1.5e-7, "1.5E-07"}, {0.0001, "0.0001"}, {1e15, "1E+15"}, {123456789012345, "123456789012345.0"},
        {1 / 3.0, "0.333333333333333"}, {2 / 3.0, "0.666666666666667"}, {1e300 * 1e10, "Infinity"},
        {-1e300 * 1e10, "-Infinity"}, {5e-324, "4.94065645841247E-324"}};
    for (auto& [value, text] : reals) {
        EXPECT_EQ(ToJson(value), text);
        // Texts are compared instead of values, because 15 digits don't restore each double:
        // 0.333333333333333 is not quite 1 / 3.0.
        EXPECT_EQ(ToJson(FromJson<double>(text)), text);
    }
    const std::pair<float, const char*> floats[] = {{0.1f, "0.1"}, {16777216, "16777220.0"}, {1 / 3.0f, "0.3333333"},
        {FLT_MAX, "3.40282346638529E+38"}, {-FLT_MAX, "-3.40282346638529E+38"}, {1e-45f, "1.401298E-45"}};
    for (auto& [value, text] : floats)
        EXPECT_EQ(ToJson(value), text);
    EXPECT_EQ(ToJson(std::nan("")), "NaN");
    EXPECT_TRUE(std::isnan(FromJson<float>("NaN")));
    EXPECT_EQ(FromJson<float>("3.40282346638529E+38"), FLT_MAX);
    // A whole real may be read into an integer, and an integer into a real.
    EXPECT_EQ(FromJson<int>("3.0"), 3);
    EXPECT_EQ(FromJson<double>("7"), 7);
    // Too small a number becomes 0, whereas too large a one is an error.
    EXPECT_EQ(FromJson<double>("1e-999"), 0);
}

// The quick ways to a text and back must give what the plain ones give.
TEST(Json, RandomNumbersMatchTheStandardLibrary) {
    // The fixed seed makes a failure repeat.
    Random random(5);
    // Rounds to the wanted digits first, then prints that value again with up to 15. For 16777216
    // and 7 digits the first step gives 1.677722E+07 and the second 16777220, to which ".0" is
    // added.
    auto expected = [](double value, int digits) {
        char text[64];
        std::snprintf(text, sizeof text, "%.*G", digits, value);
        std::snprintf(text, sizeof text, "%.15G", std::strtod(text, nullptr));
        std::string all = text;
        return all.find_first_of(".E") == all.npos ? all + ".0" : all;
    };
    for (int i = 0; i < 200000; ++i) {
        std::uint32_t bits = random.Next();
        float single;
        std::memcpy(&single, &bits, sizeof single);
        // printf has its own spelling for infinity and NaN, so these are left to the test above.
        if (std::isfinite(single))
            ASSERT_EQ(ToJson(single), expected(single, 7)) << "bits " << bits;
        std::uint64_t wide = std::uint64_t(random.Next()) << 32 | random.Next();
        double real;
        std::memcpy(&real, &wide, sizeof real);
        // Random bits mostly give huge or tiny exponents. Every other round takes a number with up
        // to three decimals instead, the sort that the reader's quick way handles.
        if (i % 2)
            real = random.Range(-100000, 100000) / 1000.0;
        if (!std::isfinite(real))
            continue;
        auto text = ToJson(real);
        ASSERT_EQ(text, expected(real, 15)) << "bits " << wide;
        ASSERT_EQ(FromJson<double>(text), std::strtod(text.c_str(), nullptr)) << text;
    }
}

TEST(Json, TextsArePureAsciiAndComeBack) {
    const std::pair<std::string, const char*> texts[] = {{"plain", R"("plain")"}, {"\xc3\xa9", R"("\u00e9")"},
        {"\xf0\x9f\x90\x91", R"("\ud83d\udc11")"}, {"a\nb\"c\\", R"("a\nb\"c\\")"},
        {std::string("\0\a\b\t\f\r", 6), R"("\0\a\b\t\f\r")"}, {"/\x01\x7f", "\"/\x01\x7f\""}};
    for (auto& [value, text] : texts) {
        EXPECT_EQ(ToJson(value), text);
        EXPECT_EQ(FromJson<std::string>(text), value);
    }
    // Each of the two broken bytes turns into one replacement character.
    EXPECT_EQ(ToJson(std::string("\xff\xc3")), R"("\ufffd\ufffd")");
    // The reader also takes "\/", which the writer doesn't produce. Half a surrogate pair becomes
    // a replacement character, and the x after it is kept.
    EXPECT_EQ(FromJson<std::string>(R"("\/\ud83dx")"), "/\xef\xbf\xbdx");
}

// Members that the text doesn't name keep their defaults. An unknown one is passed over with all
// that it contains, unless the options are strict.
TEST(Json, WhatIsMissingStaysAndWhatIsUnknownIsSkipped) {
    auto animal = FromJson<Animal>(R"( {"extra": [{"a":1}, null], "type": "Sheep"} )");
    EXPECT_EQ(animal.type, AnimalType::Sheep);
    EXPECT_EQ(animal.name, "unnamed");
    EXPECT_EQ(ErrorOf<Animal>("{\n\"extra\":1}", {nullptr, true, "farm.json"}),
        "farm.json: there is no member \"extra\" (line 2)");
    EXPECT_EQ(ToJson(Cow{}), R"({"milk":0,"type":"Cow","name":"unnamed","hearts":0.5})");
}

TEST(Json, PointersNameTheirTypeAndKeepWhatTheyShare) {
    auto records = Known();
    JsonOptions options{&records, false, {}};
    Pen pen;
    auto cow = std::make_shared<Cow>();
    cow->milk = 3;
    // Both pointers hold one cow, so the first writes it out with "$id" and the second only refers
    // to it. The unique_ptr gets no id.
    pen.first = pen.second = cow;
    pen.third = std::make_unique<Animal>();
    auto text = ToJson(pen, options);
    EXPECT_EQ(text,
        R"({"first":{"$id":"1","$type":"JsonTests.Cow","milk":3,"type":"Cow","name":"unnamed","hearts":0.5},"second":{"$ref":"1"},)"
        R"("third":{"type":"Cow","name":"unnamed","hearts":0.5}})");
    // Both ways of reading must restore the sharing, not make two equal cows.
    for (auto& back : {FromJson<Pen>(text, options), Json::Parse(text).As<Pen>(options)}) {
        EXPECT_EQ(back.first, back.second);
        ASSERT_TRUE(dynamic_cast<Cow*>(back.first.get()));
        EXPECT_EQ(static_cast<Cow&>(*back.first).milk, 3);
        EXPECT_FALSE(dynamic_cast<Cow*>(back.third.get()));
    }
    // Members in any order, and a wrapped value.
    auto late =
        FromJson<Pen>(R"({"first":{"milk":4,"$type":"JsonTests.Cow"},"third":{"$content":{"name":"W"}}})", options);
    // "$type" came after milk here, so the reader has to look ahead before it can make the object.
    EXPECT_EQ(dynamic_cast<Cow&>(*late.first).milk, 4);
    EXPECT_EQ(late.third->name, "W");

    auto ring = std::make_shared<Ring>();
    ring->next = std::make_shared<Ring>();
    // Closes a ring of two, whose second "$ref" names the outermost object before that is
    // complete.
    ring->next->next = ring;
    auto around = FromJson<std::shared_ptr<Ring>>(ToJson(ring));
    EXPECT_EQ(around->next->next, around);
    // The owners in a ring keep each other alive; cutting one link in both rings lets them be
    // freed.
    ring->next.reset();
    around->next.reset();
}

// A name must be registered, and for the declared type in question: Cow is known, yet not as a
// Ring. Without records in the options no derived type is accepted at all.
TEST(Json, OnlyRegisteredTypesAreMadeOrWritten) {
    auto records = Known();
    JsonOptions options{&records, false, {}};
    EXPECT_THAT(ErrorOf<Pen>(R"({"first":{"$type":"JsonTests.Stranger"}})", options),
        HasSubstr("first: \"JsonTests.Stranger\" is no registered record for JsonTests.Animal"));
    EXPECT_THAT(ErrorOf<Pen>(R"({"first":{"$type":"JsonTests.Cow"}})"), HasSubstr("no registered record"));
    EXPECT_THAT(ErrorOf<std::shared_ptr<Ring>>(R"({"$type":"JsonTests.Cow"})", options),
        HasSubstr("no registered record for JsonTests.Ring"));
    EXPECT_THAT(ErrorOf<Pen>(R"({"first":{"$ref":"1"}})"), HasSubstr("\"$ref\" names no object"));
    // The id is known here, but a unique_ptr can't share the object.
    EXPECT_THAT(ErrorOf<Pen>(R"({"first":{"$id":"1"},"third":{"$ref":"1"}})"), HasSubstr("shares nothing"));
    Pen pen;
    pen.first = std::make_shared<Stranger>();
    // The writer refuses as well, since the reader couldn't make a Stranger again.
    EXPECT_THROW(ToJson(pen, options), JsonError);
    EXPECT_THROW(ToJson(AnimalType(3)), JsonError);  // could never be read again
}

TEST(Json, ErrorsNameSourceAndPath) {
    using Farm = std::map<std::string, std::vector<Animal>>;
    const std::pair<const char*, const char*> cases[] = {
        {R"({"a":[{},{"type":"Pig"}]})", "f: a[1].type: \"Pig\" is no value of JsonTests.AnimalType (line 1)"},
        {R"({"a":[{"hearts":"x"}]})", "f: a[0].hearts: a number expected (line 1)"},
        {"{\"a\":\n[{\"hearts\":1,}]}", "f: a[0]: the name of a member expected (line 2)"},
        {R"({"a":[{"name":"x)", "f: a[0].name: a text has no end (line 1)"},
        {R"({"a":[)", "f: a[0]: the text ends early (line 1)"},
        {R"({} x)", "f: more text after the end of the value (line 1)"}};
    for (auto& [text, error] : cases)
        EXPECT_EQ(ErrorOf<Farm>(text, {nullptr, false, "f"}), error);
    // Each of these breaks a single rule. The number of twenty nines is above
    // 18446744073709551615, the largest that an integer can hold.
    for (auto text : {"", "[1,]", "[,]", "[1 2]", "01", "1.", "-", "[1", "truth", "\"a\nb\"", R"("\x")", R"("\u12g4")",
             "nul", "99999999999999999999", "1e999", "[1]]", "+1", ".5"})
        EXPECT_THROW(Json::Parse(text), JsonError) << text;
    // 128 and -129 lie just outside the range of eight bits. Null is refused because an integer
    // has no empty state.
    for (auto text : {"128", "-129", "1e30", "NaN", "null", "\"1\""})
        EXPECT_THROW(FromJson<std::int8_t>(text), JsonError) << text;
    EXPECT_THROW(FromJson<std::uint32_t>("-1"), JsonError);
    // A tuple wants its exact number of elements.
    EXPECT_THROW(FromJson<Vec2>("[1]"), JsonError);
    EXPECT_THROW(FromJson<Vec2>("[1,2,3]"), JsonError);
    EXPECT_THROW(FromJson<Color>("\"red\""), JsonError);
}

// The brackets are never closed, but the depth must be refused long before the end is reached. All
// three ways down are tried: records, skipped members and the tree; without a limit the recursion
// would exhaust the stack.
TEST(Json, DeepNestingIsRefused) {
    std::string deep;
    for (int i = 0; i < 100000; ++i)
        deep += "{\"in\":[";
    EXPECT_THAT(ErrorOf<Nest>(deep), HasSubstr("nested too deeply"));
    std::string skipped = "{\"other\":" + std::string(100000, '[');
    EXPECT_THAT(ErrorOf<Nest>(skipped), HasSubstr("nested too deeply"));
    EXPECT_THROW(Json::Parse(std::string(100000, '[')), JsonError);
}

// Three bytes a record: a saved list of 12 MB would take 1 GB at every start.
TEST(Json, AShortTextMakesNoGigabytes) {
    std::string list = "[{}", map = "{\"0\":{}";
    for (int i = 1; i < 4'000'000; ++i)
        list += ",{}";
    for (int i = 1; i < 1'000'000; ++i)
        map += ",\"" + std::to_string(i) + "\":{}";
    EXPECT_THAT(ErrorOf<std::vector<Everything>>(list + "]"), HasSubstr("too many elements"));
    EXPECT_THAT((ErrorOf<std::map<std::string, Everything>>(map + "}")), HasSubstr("too many elements"));
    // The same list passes here, because checking makes no records. Without its closing bracket it
    // fails.
    EXPECT_TRUE(IsJson(list + "]"));
    EXPECT_FALSE(IsJson(list));
    // Lists count as values too: the outer one, the inner one and three numbers make 5.
    EXPECT_THROW(Json::Parse("[[1,2],3]", {}, 4), JsonError);
    EXPECT_EQ(Json::Parse("[[1,2],3]", {}, 5).items.size(), 2u);
}

// A damaged text either fails as a JsonError or gives a whole value, which can be written again.
TEST(Json, DamagedTextsNeverHarm) {
    auto records = Known();
    JsonOptions options{&records, false, {}};
    Pen pen;
    pen.first = pen.second = std::make_shared<Cow>();
    std::vector<std::string> texts{ToJson(Everything{}), ToJson(pen, options)};
    Random random(11);
    int read = 0;
    for (int i = 0; i < 20000; ++i) {
        auto text = texts[i % 2];
        for (int changes = random.Range(1, 4); changes; --changes) {
            // Up to a few changes are piled onto one text: a random byte, a cut, a piece of the
            // text copied into itself, or a character that has a meaning in JSON.
            auto at = std::size_t(random.Range(0, int(text.size())));
            switch (random.Range(0, 4)) {
            case 0: text[at] = char(random.Next()); break;
            case 1: text.erase(at, std::size_t(random.Range(1, 20))); break;
            case 2:
                text.insert(at, text, std::size_t(random.Range(0, int(text.size()))), std::size_t(random.Range(1, 20)));
                break;
            default: text[at] = "{}[],:\"0.$"[random.Range(0, 10)];
            }
            // The next change indexes into the text, which therefore must not be empty.
            if (text.empty())
                text = "x";
        }
        // What was read is written again at once. Any exception other than JsonError leaves the
        // test and fails it.
        try {
            if (i % 2)
                ToJson(FromJson<Pen>(text, options), options);
            else
                ToJson(FromJson<Everything>(text));
            Json::Parse(text).Print();
            ++read;
        } catch (const JsonError&) {
        }
    }
    // Makes sure that enough damaged texts were still readable; otherwise the writing would hardly
    // be tested.
    EXPECT_GT(read, 100);
}

}
