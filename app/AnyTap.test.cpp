#include "app/TestGame.h"
#include "engine/input/Input.h"
#include "engine/ui/Widgets.h"
#include "framework/persistence/TestSaves.h"
#include <gtest/gtest.h>
#include <thread>

namespace Bramblewick {
namespace {

// Touches whatever can be touched, and now and then what can't. A seed always does the same.
struct Child : Lodestar::TestFolder, TestGame {
    Engine::Random random;
    std::vector<std::string> lately;

    explicit Child(std::uint64_t seed) : TestGame({.dataFolder = path, .seed = seed}), random(seed) {
        core.Mock<PublisherSdk::LocalPages, NoBrowser>();
        world.scenes.Load("Farm");
    }
    std::string Lately() const {
        std::string text;
        for (auto& touch : lately)
            text += "\n    " + touch;
        return text;
    }
    void Pass(int frames) {
        while (frames--)
            world.Step(1 / 60.0);
    }
    void Finger(Engine::PointerPhase phase, Engine::Vec2 at) {
        world.FindService<Engine::Input>()->Pointer(1, phase, at);
        Pass(random.Range(1, 4));
    }
    void Touch() {
        std::vector<Engine::Button*> buttons;
        for (auto& root : world.scenes.Roots())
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
        lately.push_back(world.scenes.ActiveScene() + ": " + what);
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
        for (int i = 0; i < 600 && child.errors.empty(); ++i)
            child.Touch();
        EXPECT_EQ(child.errors, std::vector<std::string>()) << "with seed " << seed << child.Lately();
    }
}

}
}
