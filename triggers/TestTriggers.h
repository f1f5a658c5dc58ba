/*
 * Sets up a small game for tests of triggers. WriteDatabase fills the content folder, the
 * constructor of TestTriggers points the world at it, and Start creates the core and from then on
 * records in `ready` which triggers are announced.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "framework/link/Migrations.h"
#include "framework/persistence/TestSaves.h"
#include "triggers/TriggerSystem.h"

namespace Bramblewick {

void TriggersModule(Injectables& module);

// For tests: a game with triggers and saves, whose database is what the test writes.
//     TestFolder folder;
//     WriteDatabase(folder, R"({"isActive": true, "blocks": ["swap"], …})", {{"swap", R"({…})"}});
//     TestTriggers game(folder);
//     game.Start();
inline void WriteDatabase(const Lodestar::TestFolder& folder, const std::string& database,
    const std::map<std::string, std::string>& blocks = {}) {
    Engine::MakeFolder(folder.File("content/triggers"));
    Engine::WriteFile(folder.File("content/triggers.json"), database);
    for (auto& [key, text] : blocks)
        Engine::WriteFile(folder.File("content/triggers/" + key + ".json"), text);
}

struct TestTriggers : Lodestar::TestGame {
    struct NoMigrations : Engine::Object, MigrationEvents {};

    explicit TestTriggers(const Lodestar::TestFolder& folder, std::vector<Lodestar::Module> more = {})
        : TestGame(folder, With(std::move(more))) {
        // The same folder that WriteDatabase writes to.
        world.assetFolder = folder.File("content");
        Engine::AssetsModule(world);
    }
    void Start() {
        core.CreateCore();
        triggers = &Get<TriggerSystem>();
        // Listens only once the core exists, so what is announced during its creation isn't
        // recorded.
        triggers->TriggerReady.Add(&core, [this](const std::string& trigger) { ready.push_back(trigger); });
    }
    // Null until Start.
    TriggerSystem* triggers = nullptr;
    std::vector<std::string> ready;  // as announced

private:
    // Static, because it runs before the base class is built. The test's own modules come after
    // these two.
    static std::vector<Lodestar::Module> With(std::vector<Lodestar::Module> more) {
        more.insert(more.begin(),
            {[](Injectables& module) { module.Singleton<NoMigrations, MigrationEvents>(); }, TriggersModule});
        return more;
    }
};

}
