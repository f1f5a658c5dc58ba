#include "app/Game.h"
#include "cheats/CheaterView.h"
#include "economy/ResourceInventoryController.h"
#include "economy/Wallet.h"
#include "engine/console/Console.h"
#include "engine/console/DeveloperGui.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneManager.h"
#include "match3/flow/IMatch3Controller.h"
#include <gmock/gmock.h>

namespace Bramblewick::Cheater {
namespace {

using Engine::Vec2;

struct Game {
    explicit Game(bool developer) {
        world.journal.onMessage.Add(&world.journal, [this](Engine::Severity severity, const std::string& text) {
            if (severity >= Engine::Severity::Error)
                errors.push_back(text);
        });
        SetUpGame(world, {.assetFolder = "assets", .dataFolder = "", .developer = developer, .serverUrl = ""});
        Engine::Screen::Of(world).Resize(1080, 1920);
        world.FindService<Core>()->Init();
        world.scenes.Load("Farm");
        Run(0.5);
    }
    void Run(double seconds) {
        for (double at = 0; at < seconds; at += 1 / 60.0)
            world.Step(1 / 60.0);
    }
    void Tap(Vec2 point) {
        for (auto phase : {Engine::PointerPhase::Down, Engine::PointerPhase::Up}) {
            world.FindService<Engine::Input>()->Pointer(0, phase, point);
            Run(0.05);
        }
    }
    template <class T> T& Get() { return world.FindService<Core>()->DiContainer().Resolve<T>(); }
    std::vector<std::string> Listed() {
        std::vector<std::string> names;
        for (auto* module : Get<CheaterView>().ActiveModules())
            names.push_back(module->Name());
        return names;
    }
    void Press(const std::string& module, const std::string& cheat) {
        auto& view = Get<CheaterView>();
        view.SetShown(true);
        for (auto* listed : view.ActiveModules())
            if (listed->Name() == module)
                for (auto& c : listed->Cheats)
                    if (c.Name == cheat)
                        return c.OnClicked();
        ADD_FAILURE() << module << " has no " << cheat;
    }
    std::vector<std::string> errors;
    Engine::World world;
};

constexpr Vec2 toggle{1040, 1920 - 430};

TEST(Cheats, PlayersFindNoTrace) {
    Game game(false);
    EXPECT_FALSE(Engine::DeveloperGui::Of(game.world.journal).Covers(toggle));
    EXPECT_FALSE(Engine::Console::Of(game.world.journal).Run("AddCoins 5"));
    EXPECT_FALSE(Engine::Console::Of(game.world.journal).Run("QASlowDown"));
}

TEST(Cheats, TheMenuListsWhatFitsTheScene) {
    Game game(true);
    auto& view = game.Get<CheaterView>();
    game.Tap(toggle);
    ASSERT_TRUE(view.IsShown());
    EXPECT_THAT(game.Listed(), testing::IsSupersetOf({"Progress", "Currency", "Resources"}));
    EXPECT_THAT(game.Listed(), testing::Not(testing::Contains("Match 3")));
    game.Tap(toggle);
    EXPECT_FALSE(view.IsShown());
    game.Tap(toggle);
    game.world.scenes.Load("Match");
    game.Run(0.5);
    EXPECT_FALSE(view.IsShown()) << "it closes with its scene";
    game.Tap(toggle);
    EXPECT_THAT(game.Listed(), testing::Contains("Match 3"));
}

TEST(Cheats, EachModuleIsMadeAndDraws) {
    Game game(true);
    auto& view = game.Get<CheaterView>();
    view.SetShown(true);
    for (auto* module : view.ActiveModules()) {
        view.Select(module);
        game.Run(0.05);
    }
    EXPECT_THAT(game.errors, testing::IsEmpty());
    EXPECT_THAT(game.Listed(), testing::Contains("Other"));
}

TEST(Cheats, ThePlayerGetsWhatIsPressed) {
    Game game(true);
    auto& wallet = game.Get<Wallet>();
    int diamonds = wallet.Diamonds();
    game.Press("Currency", "Add 1000 coins");
    game.Press("Currency", "Spend 100 coins");
    EXPECT_EQ(wallet.Diamonds(), diamonds + 900);

    auto& lives = game.Get<Match3::IMatch3Controller>();
    game.Press("Hearts", "On/off infinity lives");
    EXPECT_TRUE(lives.HasInfiniteLives());
    game.Press("Hearts", "On/off infinity lives");
    game.Run(0.1);
    EXPECT_FALSE(lives.HasInfiniteLives());

    auto& goods = game.Get<ResourceInventoryController>();
    game.Press("Snow Adv. Money", "Add 10 buttons");
    EXPECT_EQ(goods.Get(Wishes::Resource::SnowAdventureButton), 10);
    game.Press("Snow Adv. Money", "Spend 1000 buttons");
    EXPECT_EQ(goods.Get(Wishes::Resource::SnowAdventureButton), 10) << "more than there are";
    game.Press("Snow Adv. Money", "Spend all buttons");
    EXPECT_EQ(goods.Get(Wishes::Resource::SnowAdventureButton), 0);
}

}
}
