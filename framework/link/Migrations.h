#pragma once
#include "engine/base/Event.h"
#include "framework/core/Names.h"

namespace Lodestar {

// Brings the saved data of another client version up to date.
struct Migrations {
    virtual void Run() = 0;

protected:
    ~Migrations() = default;
};

// Each migration by its name, in three phases. Controllers that take part subscribe their OnMigration… to them.
struct MigrationEvents {
    Engine::Event<const std::string&> onMigrationBeforeStart, onMigrationStart, onMigrationComplete;
    Engine::Event<const std::string&, bool&> onMigrationSought;  // who has a step of it sets the second to true
};

}

namespace Bramblewick {
using Lodestar::MigrationEvents;
}
