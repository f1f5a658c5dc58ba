#include "content/UserGroup.h"
#include "economy/UserController.h"
#include "engine/base/Files.h"
#include "match3/flow/IMatch3Controller.h"
#include "match3/mechanics/Match3Loader.h"
#include "match3/view/MatchLevel.h"
#include "sound/AudioManager.h"
#include "text/Strings.h"
#include "ui/elements/UIToggle.h"
#include "windows/ConflictStorageWindow.h"
#include "windows/CreditsWindow.h"
#include "windows/OptionsWindow.h"
#include "windows/ProfileWindows.h"
#include "windows/TestGeneralWindows.h"
#include <regex>

namespace Bramblewick {
namespace {

struct Options : GeneralWindows {
    std::set<std::string> AllTexts() {
        auto& strings = Strings::Of(game.world);
        std::set<std::string> texts;
        for (auto& key : strings.Keys(strings.CurrentLocale()))
            texts.insert(strings.Get(key));
        return texts;
    }
    // On the screen, of another language, unless it is said so in this one as well.
    void ExpectNone(const std::set<std::string>& others) {
        game.Run(0.1);
        auto own = AllTexts();
        for (auto& root : game.world.scenes.Roots())
            for (auto* text : root->GetComponentsInChildren<Engine::Text>())
                if (auto path = text->object().FullPath(); !path.starts_with("/Labels/"))  // animals keep their names
                    EXPECT_TRUE(!others.contains(text->text) || own.contains(text->text)) << path << ": " << text->text;
    }
};

TEST_F(Options, SwitchesAreTheServicesOwn) {
    auto& audio = Resolve<AudioManager>();
    audio.SetMusicEnabled(false);
    auto* window = Open<OptionsWindow>("OptionsWindow");
    ASSERT_TRUE(window);
    auto toggle = [&](const char* row) {
        return window->object().FindChild(row)->GetComponentInChildren<UISwitcher>();
    };
    EXPECT_FALSE(toggle("Panel/Music")->IsOn());
    EXPECT_TRUE(toggle("Panel/Sounds")->IsOn());
    toggle("Panel/Music")->Toggle();
    toggle("Panel/Sounds")->Toggle();
    EXPECT_TRUE(audio.MusicEnabled());
    EXPECT_FALSE(audio.SoundsEnabled());
}

TEST_F(Options, TellsTheGroupOfWhoIsInOne) {
    auto* window = Open<OptionsWindow>("OptionsWindow");
    ASSERT_TRUE(window);
    EXPECT_EQ(Text(*window, "Panel/Information").find("Group"), std::string::npos);
    AssetBundles::UserGroup::Of(game.world).SetValue("b");
    window->Initialize({});
    EXPECT_NE(Text(*window, "Panel/Information").find("Group: b"), std::string::npos);
}

// All texts on the screen that aren't the same in both languages have changed: also those of the level behind, and of
// windows that were open before.
TEST_F(Options, ALanguageChangesAllTextsAtOnce) {
    auto* window = Open<OptionsWindow>("OptionsWindow");
    ASSERT_TRUE(window);
    Tap(*window, "Panel/Credits");
    game.Run(1);
    auto* credits = Window<CreditsWindow>();
    ASSERT_TRUE(credits);
    credits->Cancel();
    game.Run(1);

    auto english = AllTexts();
    Tap(*window, "Panel/Language/German");
    ExpectNone(english);
    EXPECT_NE(Text(*window, "Panel/Information").find("Spiel: "), std::string::npos);
    EXPECT_NE(Text(*window, "Panel/Information").find("\nServer: "), std::string::npos);
    Tap(*window, "Panel/Credits");
    game.Run(1);
    EXPECT_EQ(Text(*credits, "Panel/Title/Text"), "Mitwirkende");
    auto texts = credits->object().FindChild("Panel/View/Lines")->GetComponentsInChildren<Engine::Text>(true);
    EXPECT_TRUE(std::ranges::any_of(texts, [](auto* text) { return text->text == "Ein Hof voller Tiere"; }));
}

// Also in words that were hidden when it was chosen.
TEST_F(Options, ALevelEndsInTheLanguageThatWasChosenInIt) {
    Resolve<Match3::IMatch3Controller>().StartDebugLevel(
        std::make_shared<Match3::Match3Level>(Match3::Match3Level{.levelIndex = 2}));
    game.world.scenes.Load("Match");
    game.Run(2);
    auto* window = Open<OptionsWindow>("OptionsWindow");
    ASSERT_TRUE(window);
    auto english = AllTexts();
    Tap(*window, "Panel/Language/German");
    window->Cancel();
    game.world.scheduler.SetTimeScale(1);
    game.world.scenes.FindComponent<Match3::View::MatchLevel>()->Game()->DebugWin();
    bool isPraised = false;
    for (int i = 0; i < 300 && game.world.scenes.ActiveScene() == "Match"; ++i) {
        ExpectNone(english);
        auto* praise = game.world.scenes.Find("/Hud/LevelComplete/Root");
        isPraised |= praise && praise->ActiveInHierarchy();
    }
    EXPECT_TRUE(isPraised);
}

TEST_F(Options, HelpComesInTheLanguageThatWasChosen) {
    auto* window = Open<OptionsWindow>("OptionsWindow");
    ASSERT_TRUE(window);
    Tap(*window, "Panel/Language/German");
    const std::string path = ::getenv("PATH");
    ::setenv("PATH", "/nowhere", 1);  // a test opens no browser, and the log says what it would have shown
    Tap(*window, "Panel/Support");
    ::setenv("PATH", path.c_str(), 1);
    EXPECT_TRUE(game.Logged("/pages/support.de.html"));
}

TEST_F(Options, ALanguageChangesTheHomeToo) {
    game.world.scenes.Load("Farm");
    game.Run(2);
    auto* window = Open<OptionsWindow>("OptionsWindow");
    ASSERT_TRUE(window);
    auto english = AllTexts();
    Tap(*window, "Panel/Language/German");
    ExpectNone(english);
}

TEST_F(Options, TheCreditsNameWhomTheGameOwesSomething) {
    auto* window = Open<CreditsWindow>("CreditsWindow");
    ASSERT_TRUE(window);
    std::string all;
    for (auto* text : window->object().GetComponentsInChildren<Engine::Text>(true))
        all += text->text + "\n";
    auto file = Engine::ReadFile("assets/CREDITS.md").value();
    std::regex owner(R"(\(c\) (?:[0-9, -]+ )?([^,;]+))");
    int owners = 0;
    for (std::sregex_iterator found(file.begin(), file.end(), owner), end; found != end; ++found, ++owners)
        EXPECT_NE(all.find((*found)[1]), all.npos) << (*found)[1];
    EXPECT_GT(owners, 4);
    // The first of them are there at once.
    EXPECT_TRUE(window->object().FindChild("Panel/View/Lines")->children().front()->ActiveSelf());
    // They go by although the game is paused, and it stays so.
    auto* lines = window->object().FindChild("Panel/View/Lines");
    float y = lines->localPosition().y;
    game.Run(1);
    EXPECT_GT(lines->localPosition().y, y);
    EXPECT_EQ(game.world.scheduler.TimeScale(), 0);
}

TEST_F(Options, ANameLosesItsSpacesAndIsNeverEmpty) {
    auto* window = Open<ProfileWindow>("ProfileWindow");
    ASSERT_TRUE(window);
    auto* field = window->object().GetComponentInChildren<Engine::InputField>();
    auto& user = Resolve<UserController>();
    auto before = user.Name();
    EXPECT_EQ(field->text, before);
    field->SetText("   ");
    Tap(*window, "Panel/MainButton");
    game.Run(1);
    EXPECT_TRUE(Window<ProfileWindow>());
    EXPECT_EQ(user.Name(), before);
    field->SetText(" Anna  Lena ");
    Tap(*window, "Panel/MainButton");
    game.Run(1);
    EXPECT_EQ(user.Name(), "AnnaLena");
    EXPECT_FALSE(ui->HasActiveDialogs());
}

struct InTimeZone {
    explicit InTimeZone(const char* zone) {
        ::setenv("TZ", zone, 1);
        ::tzset();
    }
    ~InTimeZone() {
        ::unsetenv("TZ");
        ::tzset();
    }
};

TEST_F(Options, TwoSavesOfOneDayAreToldApartByTheHour) {
    InTimeZone zone("XXX-4");                                           // four hours ahead of Greenwich
    constexpr std::int64_t morning = 1556878500, evening = 1556908800;  // 3 May 2019, 10:15 and 18:40 in Greenwich
    struct {
        std::int64_t server, local;
        const char *serverText, *localText;
    } cases[] = {{morning, evening, "14:15", "22:40"}, {morning, evening + 86400, "2019-05-03", "2019-05-04"},
        {0, evening, "1970-01-01", "2019-05-03"}};
    for (auto& c : cases) {
        ConflictData data;
        data.server.saveTime = c.server;
        data.local.saveTime = c.local;
        auto* window = Open<ConflictStorageWindow>("ConflictStorageWindow", {.Data = data});
        ASSERT_TRUE(window);
        EXPECT_EQ(Text(*window, "Panel/Server/Time"), c.serverText);
        EXPECT_EQ(Text(*window, "Panel/Local/Time"), c.localText);
        window->Submit();
        game.Run(1);
    }
}

TEST_F(Options, TheFartherFarmComesFirst) {
    for (bool serversFirst : {true, false}) {
        ConflictData data;
        data.server.level = serversFirst ? 61 : 1;
        data.local.level = serversFirst ? 1 : 61;
        std::string kept;
        auto* window = Open<ConflictStorageWindow>("ConflictStorageWindow",
            {.Data = data,
                .OnSubmitCallback = {&game.core, [&] { kept = "local"; }},
                .OnCancelCallback = {&game.core, [&] { kept = "server's"; }}});
        ASSERT_TRUE(window);
        auto place = [&](const char* farm) { return window->object().FindChild(farm)->WorldPosition().x; };
        EXPECT_EQ(place("Panel/Server") < place("Panel/Local"), serversFirst);
        Tap(*window, "Panel/First/Keep");
        game.Run(1);
        EXPECT_EQ(kept, serversFirst ? "server's" : "local");
    }
}

}
}
