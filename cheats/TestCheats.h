#pragma once
#include "app/Game.h"
#include "cheats/CheaterView.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneManager.h"
#include <gmock/gmock.h>

namespace Bramblewick::Cheater {

// A game at home, as a developer or a player starts it.
struct TestCheats {
    explicit TestCheats(bool developer, const std::string& folder = "") {
        world.journal.onMessage.Add(&world.journal, [this](Engine::Severity severity, const std::string& text) {
            if (severity >= Engine::Severity::Error)
                errors.push_back(text);
        });
        SetUpGame(world, {.assetFolder = "assets", .dataFolder = folder, .developer = developer, .serverUrl = ""});
        Engine::Screen::Of(world).Resize(1080, 1920);
        world.FindService<Core>()->Init();
        world.scenes.Load("Farm");
        Run(0.5);
    }
    void Run(double seconds) {
        for (double at = 0; at < seconds; at += 1 / 60.0)
            world.Step(1 / 60.0);
    }
    void Tap(Engine::Vec2 point) {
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

}
