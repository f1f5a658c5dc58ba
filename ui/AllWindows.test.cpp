#include "app/TestGame.h"
#include "engine/assets/Assets.h"
#include "engine/base/Files.h"
#include "engine/ui/Widgets.h"
#include "services/ButtonBackController.h"
#include "sound/ButtonClickSoundPlayer.h"
#include "text/Strings.h"
#include "ui/DynamicAssetLoader.h"
#include "ui/UiManager.h"
#include "ui/WindowBehaviour.h"
#include "ui/WindowLoader.h"
#include <gtest/gtest.h>
#include <regex>

// Opens and closes every window that is listed in assets/resources/windows/, with its example data. What it
// tells of can be seen by tools/windowshot.
namespace Bramblewick {
namespace {

using namespace Engine;

struct ScreenKind {
    int width, height;
    Rect safeArea;
};
constexpr ScreenKind screens[] = {
    {1080, 1920, {0, 90, 1080, 1710}},  // with a notch and rounded corners
    {720, 1280, {0, 0, 720, 1280}},
    {1200, 1000, {0, 0, 1200, 1000}},
};

class AllWindows : public testing::TestWithParam<std::string> {
protected:
    TestGame game{{.language = GetParam()}};
    UiManager* ui = nullptr;

    void SetUp() override {
        game.core.CreateCore();
        ui = &game.core.DiContainer().Resolve<UiManager>();
        game.world.scenes.Load("Match");
        game.Run(2);
        game.world.scheduler.SetTimeScale(0);  // as over a paused level
    }

    WindowBehaviour* Find(const std::string& id) {
        for (auto& root : game.world.scenes.Roots())
            for (auto* window : root->GetComponentsInChildren<WindowBehaviour>())
                if (window->object().name == id && window->IsActive())
                    return window;
        return nullptr;
    }

    void CheckText(Text& text) {
        auto& box = text.object().rect()->rect;
        auto size = text.Layout().Size();
        EXPECT_TRUE(size.x <= box.width + 1 && size.y <= box.height + 1)
            << "\"" << text.text << "\" of " << text.object().FullPath() << " is larger than its box: " << size.x
            << " x " << size.y << " in " << box.width << " x " << box.height;
    }

    void CheckTexts(SceneObject& window) {
        for (auto* text : window.GetComponentsInChildren<Text>())
            if (!text->text.empty() && !text->fitWidth && !text->fitHeight)
                CheckText(*text);
    }

    void CheckButtons(SceneObject& window, const Rect& area) {
        for (auto* button : window.GetComponentsInChildren<Button>()) {
            EXPECT_TRUE(button->object().GetComponent<Audio::ButtonClickSoundPlayer>())
                << button->object().FullPath() << " is silent";
            if (button->object().GetComponentInParent<ScrollView>())
                continue;
            auto& box = button->object().rect()->rect;
            constexpr float shadow = 30;  // around the face
            for (float side : {-1, 1}) {
                Vec2 corner = box.Center() + side * glm::max(Vec2(0), Vec2(box.width, box.height) / 2.0f - shadow);
                Vec2 at(button->object().ToWorld(Vec3(corner, 0)));
                EXPECT_TRUE(area.Contains(at))
                    << button->object().FullPath() << " sticks out of the screen at " << at.x << ", " << at.y;
            }
        }
    }
};

TEST_P(AllWindows, OpenFitAndCloseOverAPausedGame) {
    auto ids = game.core.DiContainer().Resolve<IAssetLoader>().AssetIds();
    ASSERT_FALSE(ids.empty());
    for (auto& kind : screens) {
        auto& screen = Screen::Of(game.world);
        screen.Resize(kind.width, kind.height);
        screen.safeArea = kind.safeArea;
        for (auto& id : ids) {
            SCOPED_TRACE(id + " at " + std::to_string(kind.width) + " x " + std::to_string(kind.height));
            game.errors.clear();
            WindowLoader::Show(game.world, id);
            game.Run(1.5);  // a price comes last
            auto* window = Find(id);
            EXPECT_TRUE(game.errors.empty()) << testing::PrintToString(game.errors);
            if (!window) {
                ADD_FAILURE() << "it doesn't open with its example data";
                game.Run(1);
                continue;
            }
            EXPECT_FALSE(window->IsBusy());
            CheckTexts(window->object());
            CheckButtons(window->object(), kind.safeArea);
            window->Cancel();
            for (int seconds = 0; seconds < 3 && ui->HasActiveDialogs(); ++seconds)  // some say goodbye first
                game.Run(1);
            ASSERT_FALSE(ui->HasActiveDialogs()) << "it doesn't close";
        }
    }
}

// Where one place shows many texts, the longest may come once in a hundred hours of play.
struct Place {
    const char *source, *text, *keys;
};
constexpr Place places[] = {
    {"SceneLoaderPortrait", "Line/Words", "loading_hint_.*"},
    {"farm/AnimalBubble", "Bubble/Face/Text", "animal_(phrase|buying)_.*|snow_adventure_on_buy"},
    {"farm/AnimalNameBanner", "Name", "animal_name_.*"},
    {"farm/AnimalPanel", "Name/NameText", "animal_name_.*"},
    {"match3/hud/Interface", "Hint/Bubble/Text", "match3_hint_booster|match3_retry_hint|match3_booster_use_.*"},
    {"tutorial/NarrativePanel", "Panel/Speech/Words", "narrative_.*"},
    {"ui/DeviceDialog", "Panel/Message", "test_(account_(sign_in|profile)|shop_buy)|propose_notification_description"},
    {"windows/AnimalBoosterUnlockWindow", "Panel/Words", "animal_booster_unlock_.*"},
    {"windows/AnimatedTutorialWindow", "Panel/Words", "animated_tutorial_title_.*"},
    {"windows/BillboardWindow", "Hub/Panel/Content/Tasks/Task1/Words", ".*_billboard_stage_."},
    {"windows/BillboardWindow", "Hub/Panel/Title/Text", ".*_unlocked_name_1"},
    {"windows/BillboardWindow", "Hub/Panel/Unlock/Words", ".*_billboard_unlock"},
    {"windows/BoosterPackBuyWindow", "Panel/Words", "booster_pack_buy_description_.*"},
    {"windows/SystemWindow", "Panel/MainButton/Face/Label", "message_button_.*"},
    {"windows/SystemWindow", "Panel/Title/Text", "message_title_.*"},
    {"windows/SystemWindow", "Panel/Words", "system_.*"},
    {"windows/parts/AnimalBooster", "Face/AbilityText", "animal_ability_description_.*"},
    {"windows/parts/SharePanel", "Message", "facebook_share_.*"},
};

TEST_P(AllWindows, HaveRoomForAllThatIsSaidInThem) {
    auto& scenes = game.world.scenes;
    auto& strings = Strings::Of(game.world);
    auto* canvas = scenes.Create("Canvas")->AddComponent<Canvas>();
    for (auto& place : places) {
        auto* made = scenes.Instantiate(*scenes.FindTemplate(place.source), &canvas->object());
        auto* object = made->FindChild(place.text);
        for (auto* above = object; above; above = above->parent())
            above->SetActive(true);
        auto& text = *object->GetComponent<Text>();
        int count = 0;
        for (auto& key : strings.Keys(strings.CurrentLocale())) {
            if (!std::regex_match(key, std::regex(place.keys)))
                continue;
            ++count;
            text.SetText(strings.Get(key, 1000));
            canvas->Layout();
            CheckText(text);
        }
        EXPECT_GT(count, 1) << place.keys;
        made->DestroyNow();
    }
}

TEST(KeepsBright, TheCounterShinesAndStaysAtHomeWhileWindowsLieOverEachOther) {
    TestGame game({.width = 270, .height = 480});
    game.world.FindService<Assets>()->decodeWhenFound = false;  // threads have their own pace
    game.core.CreateCore();
    game.world.scenes.Load("Farm");
    game.Run(3);
    auto red = [&](const char* tag) {  // of a counter's plate, beside its number
        auto place = game.world.scenes.FindWithTag(tag)->ToWorld({0, -40, 0});
        return int(*game.Picture().Screenshot().At(int(place.x), 480 - int(place.y)));
    };
    const int diamonds = red("CoinsPanel"), stars = red("StarsPanel");
    const auto home = game.world.scenes.FindWithTag("CoinsPanel")->FullPath();
    auto& ui = game.core.DiContainer().Resolve<UiManager>();
    auto& back = game.core.DiContainer().Resolve<ButtonBackController>();
    auto look = [&](bool isBright) {
        game.Run(1);
        EXPECT_EQ(game.world.scenes.FindWithTag("CoinsPanel")->FullPath(), home);
        EXPECT_EQ(std::abs(red("CoinsPanel") - diamonds) < 8, isBright);
    };
    WindowLoader::Show(game.world, "Match3StartLevelWindow");
    look(true);
    EXPECT_LT(red("StarsPanel"), stars - 20) << "it isn't about them";
    ui.ShowDialogWindow("PiggyBankAboutWindow", {}, TargetDialog::CURRENT);
    look(false);
    back.TryProcessEscapeActions();
    look(true);
    back.TryProcessEscapeActions();
    look(true);

    WindowLoader::Show(game.world, "BankWindow");
    game.Run(1);
    game.world.scenes.Load("Match");  // with the window open
    game.Run(1);
    EXPECT_TRUE(game.errors.empty()) << testing::PrintToString(game.errors);
}

TEST(WindowTemplates, TwoFilesForOneBundleAreToldOf) {
    TestGame game;
    DynamicAssetSettings settings;
    settings.containerSettings = {{"event/base", "windows/events", ""}, {"event/base", "windows/late", ""}};
    game.core.Mock<DynamicAssetSettings>(settings);
    game.core.CreateCore();
    EXPECT_EQ(game.errors, std::vector<std::string>{"Dynamic Asset Settings error: key duplicating"});
}

std::vector<std::string> Languages() {
    LocalisationSettings settings;
    auto file = "assets/resources/localisationSettings.json";
    Engine::ReadJson(
        Engine::TypeOf<LocalisationSettings>(), &settings, Engine::ReadFile(file).value(), {.source = file});
    std::vector<std::string> all;
    for (auto& language : settings.localeMap)
        all.push_back(language.language);
    return all;
}
INSTANTIATE_TEST_SUITE_P(In, AllWindows, testing::ValuesIn(Languages()), [](auto& language) { return language.param; });

}  // namespace
}
