#pragma once
#include "framework/core/Core.h"
#include <algorithm>

namespace Lodestar {

// For tests: a world with a core, whose clock is stepped and whose log can be read. All fixtures that set up a game
// stand on it: TestCore below with the modules that a test names, app/TestGame.h with the whole game.
struct TestWorld {
    std::vector<std::string> log;     // "error: …", "exception: …" and so on, in order
    std::vector<std::string> errors;  // and exceptions and missing texts, without the mark
    Engine::World world;

private:
    struct Ear : Engine::Object {
        explicit Ear(TestWorld& test) {
            test.world.journal.onMessage.Add(this, [&test](Engine::Severity severity, const std::string& text) {
                static constexpr const char* marks[] = {"info: ", "warning: ", "error: ", "exception: "};
                test.log.push_back(marks[int(severity)] + text);
                if (severity >= Engine::Severity::Error || text.starts_with("There are no string"))
                    test.errors.push_back(text);
            });
        }
    } ear{*this};

public:
    Core& core;
    explicit TestWorld(const std::function<Core&(Engine::World&)>& addCore) : core(addCore(world)) {}
    template <class T> T& Get(std::string_view name = {}) { return core.DiContainer().Resolve<T>(name); }
    void Run(double seconds) {
        for (double at = 0; at < seconds - 1e-9; at += 1 / 60.0)
            world.Step(1 / 60.0);
    }
    bool Logged(std::string_view part) const {
        return std::ranges::any_of(log, [&](const std::string& line) { return line.find(part) != line.npos; });
    }
};

// A core over the given modules, without files.
//     TestCore game({&FarmModule});
//     game.core.CreateCore();
//     game.Get<FarmControllerAnimalHandler>("MyFarm").AddAnimal(…);
struct TestCore : TestWorld {
    explicit TestCore(const std::vector<Module>& modules, std::function<void(Bramblewick::App::Config&)> adjust = {})
        : TestWorld([&](Engine::World& fresh) -> Core& { return Core::Add(fresh, modules); }) {
        core.configFromFile = false;
        core.adjustConfig = [adjust](Bramblewick::App::Config& config) {
            config.Core.AppNamespaces = {"Bramblewick", "PublisherSdk"};
            config.Core.LoggingEnabled = true;
            config.MainHttpRpcClient.silenceMode = true;
            config.Version.currentVersion = "1.0.0.0";
            if (adjust)
                adjust(config);
        };
    }
    ~TestCore() {
        core.Destroy();
    }  // without onStop, whose handlers may name what the test has left: call StopCore to see saves
};

}
