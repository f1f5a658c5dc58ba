#include "app/Game.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneManager.h"
#include "engine/ui/Widgets.h"
#include "framework/persistence/TestSaves.h"
#include "services/sdk/LocalPages.h"
#include <gtest/gtest.h>
#include <thread>

namespace Bramblewick {
namespace {

struct NoPages : PublisherSdk::LocalPages {  // a test opens no browser
    void OnInjected() override {}
};

// Touches whatever can be touched, and now and then what can't. A seed always does the same.
struct Child : Engine::Object {
    Lodestar::TestFolder saves;
    Engine::World game;
    Engine::Random random;
    std::vector<std::string> errors, lately;

    explicit Child(std::uint64_t seed) : random(seed) {
        game.journal.onMessage.Add(this, [this](Engine::Severity severity, const std::string& text) {
            if (severity >= Engine::Severity::Error)
                errors.push_back(text + Lately());
        });
        SetUpGame(game, {.assetFolder = "assets", .dataFolder = saves.path, .seed = seed});
        Engine::Screen::Of(game).Resize(1080, 1920);
        game.FindService<Core>()->Mock<PublisherSdk::LocalPages, NoPages>();
        game.scenes.Load("Farm");
    }
    std::string Lately() const {
        std::string text;
        for (auto& touch : lately)
            text += "\n    " + touch;
        return text;
    }
    void Pass(int frames) {
        while (frames--)
            game.Step(1 / 60.0);
    }
    void Finger(Engine::PointerPhase phase, Engine::Vec2 at) {
        game.FindService<Engine::Input>()->Pointer(1, phase, at);
        Pass(random.Range(1, 4));
    }
    void Touch() {
        std::vector<Engine::Button*> buttons;
        for (auto& root : game.scenes.Roots())
            for (auto* button : root->GetComponentsInChildren<Engine::Button>())
                if (button->IsInteractable() && button->object().rect())
                    buttons.push_back(button);
        Engine::Vec2 at(random.Range(0, 1080), random.Range(0, 1920)), way(0);
        std::string what = "the screen";
        if (int kind = random.Range(0, 10); kind < 6 && !buttons.empty()) {
            auto& button = random.Pick(buttons)->object();
            at = Engine::Vec2(button.ToWorld({button.rect()->rect.Center(), 0}));
            what = button.FullPath();
        } else if (kind < 9)  // as chips are swapped
            way = random.Coin() ? Engine::Vec2(130, 0) : Engine::Vec2(0, 130);
        lately.push_back(game.scenes.ActiveScene() + ": " + what);
        if (lately.size() > 10)
            lately.erase(lately.begin());
        Finger(Engine::PointerPhase::Down, at);
        for (int i = 1; i < 4 && way != Engine::Vec2(0); ++i)
            Finger(Engine::PointerPhase::Move, at + way * (float(i) / 3));
        Finger(Engine::PointerPhase::Up, at + way);
        Pass(random.Range(1, 30));
    }
};

TEST(Game, AChildMayTouchEverything) {
    for (std::uint64_t seed : {1, 2}) {
        Child child(seed);
        for (int i = 0; i < 600; ++i)
            child.Touch();
        EXPECT_EQ(child.errors, std::vector<std::string>()) << "with seed " << seed;
    }
}

}
}
