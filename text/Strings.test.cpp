#include "framework/persistence/DeviceSettings.h"
#include "start/TestContent.h"
#include "text/StringsController.h"
#include "text/TextInitializer.h"
#include <gtest/gtest.h>

namespace Bramblewick {
namespace {

struct StringsTest : testing::Test {
    TestContent game;
    Strings& strings = Strings::Of(game.world);
    StringsTest() {
        strings.ParseTSV("ignored\tEN\tDe\tfr\r\n\r\nTitle\tFarm\tHof\nquoted\t\"a\tb\"c\tx\nlines\tone<br>two\n"
                         "empty\t\tleer\nshort\tonly English\ncount\t{0} of {1}\tvon {1}: {0}\n\nsmile\tHi "
                         "D83DDE00!\nagain\t1\nagain\t2\tzwei\tdeux\ttoo many\n");
        strings.SetLocale("en");
    }
};

TEST_F(StringsTest, TheTableIsReadAsSpreadsheetsWriteIt) {
    struct {
        const char *locale, *key, *text;
    } cases[] = {
        {"en", "title", "Farm"},    // keys are lower case
        {"en", "Title", "Title"},   // and asked for exactly
        {"en", "quoted", "a\tbc"},  // a tab in quotes stays, the quotes go
        {"en", "lines", "one\ntwo"},
        {"en", "empty", "empty"},  // an empty text is none
        {"en", "again", "2"},      // the last one holds
        {"de", "empty", "leer"},
        {"de", "short", "short"},  // a short row leaves the other languages without it
        {"fr", "again", "deux"},
    };
    for (auto& c : cases) {
        ASSERT_TRUE(strings.SetLocale(c.locale));
        EXPECT_EQ(strings.Get(c.key), c.text) << c.locale << " " << c.key;
    }
    EXPECT_TRUE(game.Logged(R"(There are no string with key "Title" in locale "en")"));
    EXPECT_FALSE(game.Logged(R"(with key "empty")"));
    EXPECT_FALSE(strings.SetLocale("xx"));
    EXPECT_EQ(strings.CurrentLocale(), "fr");
}

TEST_F(StringsTest, PlaceholdersTakeTheirArguments) {
    EXPECT_EQ(strings.Get("count", 3, "10"), "3 of 10");
    EXPECT_EQ(strings.Get("count", 2.5f), "2.5 of ");
    EXPECT_EQ(strings.Get("count"), "{0} of {1}");
    EXPECT_EQ(Strings::Format("{{0}} {x} {", {1}), "{0} {x} {");
    EXPECT_EQ(strings.GetWithEmoji("smile"), "Hi \xF0\x9F\x98\x80!");
}

TEST_F(StringsTest, TextsFollowTheLanguage) {
    auto* object = game.world.scenes.Create("Label");
    object->AddRect();
    auto source = game.world.scenes.ParseTemplate(
        R"({"name":"Label","Text":{"text":"not seen"},"TextInitializer":{"key":"count","parameters":["5"]}})", "test");
    auto* label = game.world.scenes.Instantiate(*source)->GetComponent<TextInitializer>();
    auto& text = label->GetComponent<Engine::Text>()->text;
    EXPECT_EQ(text, "5 of ");
    strings.SetLocale("de");
    EXPECT_EQ(text, "von : 5");
    label->SetParameters({7, 8});
    EXPECT_EQ(text, "von : 5");
    label->Fill();
    EXPECT_EQ(text, "von 8: 7");
    label->object().SetActive(false);
    strings.SetLocale("en");
    EXPECT_EQ(text, "von 8: 7");
    label->object().SetActive(true);
    EXPECT_EQ(text, "7 of 8");
    label->Show("title");
    EXPECT_EQ(text, "Farm");
}

TEST(StringsController, TheStartTakesTheDevicesLanguageUnlessOneIsStored) {
    struct {
        const char *device, *stored, *locale;
    } cases[] = {{"de", nullptr, "de"}, {"xx", nullptr, "en"}, {"de", "en", "en"}, {"en", "gone", "en"}};
    for (auto& c : cases) {
        TestContent game;
        game.world.systemLanguage = c.device;
        game.core.onBeforeStart.Add(&game.core, [&] {
            if (c.stored)
                game.Get<LocalStorage>().Put(StringsController::STORAGE_KEY, StringsController::State{c.stored});
        });
        game.core.CreateCore();
        auto& strings = Strings::Of(game.world);
        EXPECT_EQ(strings.CurrentLocale(), c.locale) << c.device;
        game.Get<StringsController>().ChangeLanguage("de");
        game.Get<StringsController>().ChangeLanguage("xx");
        EXPECT_EQ(strings.CurrentLocale(), "de");
        EXPECT_EQ(
            DeviceSettings::Of(game.world).Get<StringsController::State>(StringsController::STORAGE_KEY)->currentLocale,
            "de");
    }
}

}
}
