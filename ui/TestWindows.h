#pragma once
#include "app/Game.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneManager.h"

namespace Bramblewick {

// For tests: the whole game without a picture, a server or saves. Its core isn't created yet.
struct TestGame {
    std::vector<std::string> errors;  // and missing texts; the world may still tell some as it ends
    Engine::World world;
    Lodestar::Core& core;

    explicit TestGame(const std::string& language = "en") : core(SetUp(language)) {
        world.journal.onMessage.Add(&core, [this](Engine::Severity severity, const std::string& text) {
            if (severity >= Engine::Severity::Error || text.starts_with("There are no string"))
                errors.push_back(text);
        });
    }
    void Run(double seconds) {
        for (double at = 0; at < seconds; at += 1 / 60.0)
            world.Step(1 / 60.0);
    }

private:
    Lodestar::Core& SetUp(const std::string& language) {
        world.systemLanguage = language;
        SetUpGame(world, {.assetFolder = "assets", .dataFolder = "", .serverUrl = ""});
        return *world.FindService<Lodestar::Core>();
    }
};

}
