#pragma once
#include "engine/scene/SceneManager.h"
#include "framework/core/TestCore.h"
#include "framework/link/Net.h"

namespace Lodestar {

// A test's frames go faster than time: here the server's answer is there before the next one.
struct PromptNet : Net {
    Handle MakeHttpPostRequest(
        std::string url, std::string data, ResultHandler handler, ResultHandler onWorker) override {
        auto request = Net::MakeHttpPostRequest(url, data, std::move(handler), std::move(onWorker));
        Wait(request, 60);
        return request;
    }
    static void Use(TestWorld& game) {  // from its first scene on, which each new start leads to
        game.world.scenes.onSceneLoaded.Add(&game.core, [&core = game.core](const std::string& scene) {
            if (scene == "StartScene")
                core.Mock<INet, PromptNet>();
        });
    }
};

}
