#include "framework/persistence/DataTree.h"
#include <gtest/gtest.h>

using namespace Lodestar;

namespace {

enum class Food { Hay, Clover };
ENUM(Food, Hay, Clover)
struct Cow {
    std::string name;
    int level = 1;
    float mood = 0;
    bool fed = false;
    Food wish{};
    std::map<std::string, int> bells;
    std::vector<std::string> friends;
    REFLECT(name, level, mood, fed, wish, bells, friends)
    RENAMED(level, "age")
};

TEST(DataTree, ReadsWhatPeopleType) {
    auto data = Data::GetFromJsonString(
        "{ \"a\" : 1,\n\t\"b\":\"x, \\\"y\\\": \\u00e9\\ud83d\\udc2e\", \"c\":[1.5,2, true], \"d\":{} }");
    EXPECT_EQ(data->ToJsonString(), "{\"a\":1,\"b\":\"x, \\\"y\\\": \u00e9\U0001F42E\",\"c\":[1.5,2,0],\"d\":{}}");
    EXPECT_EQ(data->At("c")->At(0)->Type(), DataType::Float);
    EXPECT_EQ(data->At("c")->At(0)->AsInt(), 1);
    EXPECT_EQ(data->At("c")->At(9), nullptr);
    EXPECT_THROW(Data::GetFromJsonString("[1]]"), std::runtime_error);
    EXPECT_THROW(Data::GetFromJsonString("[\"1]"), std::runtime_error);
    auto number = Data::Int(4);
    number->SetString("many");
    EXPECT_EQ(number->AsInt(), 4);
    number->SetFloat(-2.9f);
    EXPECT_EQ(number->AsInt(), -2);
}

TEST(DataTree, RecordsComeBack) {
    auto data = Data::MakeDataFromObject(Cow{"Bella", 3, 0.5f, true, Food::Clover, {{"brass", 2}}, {"Lotte"}});
    EXPECT_EQ(data->ToJsonString(),
        R"({"name":"Bella","age":3,"mood":0.5,"fed":true,"wish":"Clover","bells":{"brass":2},"friends":["Lotte"]})");
    auto copy = data->Clone();
    data->Remove("age");
    EXPECT_EQ(Data::MakeObjectFromData<Cow>(data).level, 1);
    auto cow = Data::MakeObjectFromData<Cow>(copy);
    EXPECT_EQ(Data::MakeDataFromObject(cow)->ToJsonString(), copy->ToJsonString());
    copy->Set("friends", Data::Int(3));
    EXPECT_THROW(Data::MakeObjectFromData<Cow>(copy), std::runtime_error);
}

}
