#pragma once
#include "framework/core/Core.h"

namespace Lodestar {

// For tests: a fresh world with a core over the given modules and no files.
//     TestCore game({&FarmModule});
//     game.core.CreateCore();
//     game.Get<AnimalHandler>("MyFarm").AddAnimal(…);
struct TestCore {
    std::vector<std::string> log;  // "error: …", "exception: …" and so on, in order
    Engine::World world;
    Core& core;
    explicit TestCore(const std::vector<Module>& modules, std::function<void(Bramblewick::App::Config&)> adjust = {})
        : core(Core::Add(world, modules)) {
        core.configFromFile = false;
        core.adjustConfig = [adjust](Bramblewick::App::Config& config) {
            config.Core.AppNamespaces = {"Bramblewick", "PublisherSdk"};
            config.Core.LoggingEnabled = true;
            config.MainHttpRpcClient.silenceMode = true;
            config.Version.currentVersion = "1.0.0.0";
            if (adjust)
                adjust(config);
        };
        world.journal.onMessage.Add(&core, [this](Engine::Severity severity, const std::string& text) {
            static constexpr const char* marks[] = {"info: ", "warning: ", "error: ", "exception: "};
            log.push_back(marks[int(severity)] + text);
        });
    }
    ~TestCore() {
        core.Destroy();
    }  // without onStop, whose handlers may name what the test has left: call StopCore to see saves
    template <class T> T& Get(std::string_view name = {}) { return core.DiContainer().Resolve<T>(name); }
    void Run(double seconds) {
        for (double at = 0; at < seconds - 1e-9; at += 1 / 60.0)
            world.Step(1 / 60.0);
    }
};

}
