#include "services/MigrationController.h"

namespace Bramblewick {

void MigrationController::OnInjected() {
    storage->Expect<MigrationState>(componentName);
    core->onStart.Add(this, [this] {
        if (!state)
            MarkAllAsDone();
    });
}

void MigrationController::Run() {
    auto done = storage->GetIfSound<MigrationState>(componentName).value_or(MigrationState{});
    for (auto& migration : migrationInfo->Migrations()) {
        if (migration.type != MigrationType::Client)
            continue;
        if (std::find(done.migrations.begin(), done.migrations.end(), migration.name) != done.migrations.end())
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
    if (name == "Migration_1_0_2")
        storage->Clear();  // its saves fit no later game
    onMigrationComplete(name);
}

void MigrationController::MarkAllAsDone() {
    state.emplace();
    for (auto& migration : migrationInfo->Migrations())
        state->migrations.push_back(migration.name);
    auto kept = storage->GetIfSound<MigrationState>(componentName);
    if (!kept || kept->migrations != state->migrations)
        storage->Put(componentName, *state);
}

}
