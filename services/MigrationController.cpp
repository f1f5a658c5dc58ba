#include "services/MigrationController.h"
#include "framework/core/Log.h"

namespace Bramblewick {

static constexpr std::string_view emptiesTheStore = "Migration_1_0_2";  // its saves fit no later game

void MigrationController::OnInjected() {
    storage->Expect<MigrationState>(componentName);
    storage->IgnoreChangesOf(componentName);
    core->onStart.Add(this, [this] {
        if (!state)
            MarkAsDone();
    });
}

void MigrationController::Run() {
    auto done = storage->GetIfSound<MigrationState>(componentName).value_or(MigrationState{});
    for (auto& migration : migrationInfo->Migrations()) {
        if (migration.type != MigrationType::Client)
            continue;
        if (std::ranges::count(done.migrations, migration.name) || !IsKnown(migration.name))
            continue;
        RunMigration(migration.name);
        done.migrations.push_back(migration.name);
    }
    state = std::move(done);  // only now: one that failed is tried again at the next start
    storage->Put(componentName, *state);
}

void MigrationController::RunMigration(const std::string& name) {
    onMigrationBeforeStart(name);
    onMigrationStart(name);
    if (name == emptiesTheStore)
        storage->Clear();
    onMigrationComplete(name);
}

bool MigrationController::IsKnown(const std::string& name) const {
    bool known = name == emptiesTheStore;
    onMigrationSought(name, known);
    if (!known)
        Log::Error("Migrations.json lists {0}, but no controller has a step of this name", name);
    return known;
}

void MigrationController::MarkAsDone() {
    auto kept = storage->GetIfSound<MigrationState>(componentName);
    state = kept.value_or(MigrationState{});
    for (auto& migration : migrationInfo->Migrations()) {
        if (std::ranges::count(state->migrations, migration.name))
            continue;
        const bool runsHere = migration.type == MigrationType::Client, isKnown = !runsHere || IsKnown(migration.name);
        if (!kept || !runsHere)
            state->migrations.push_back(migration.name);
        else if (isKnown)
            Log::Error("{0} waits: raise Version.currentVersion in config.json, so that it runs", migration.name);
    }
    if (!kept || kept->migrations != state->migrations)
        storage->Put(componentName, *state);
}

}
