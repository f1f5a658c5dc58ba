#pragma once
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/Core.h"
#include "framework/link/Migrations.h"
#include "framework/persistence/Storage.h"

namespace Bramblewick {

enum class MigrationType : std::int32_t { Client, Server };  // only those of the client run here
ENUM(MigrationType, Client, Server)

struct Migration {
    MigrationType type{};
    std::string name;  // "Migration_1_0_2"
    REFLECT(type, name)
};

struct MigrationInfo {
    virtual const std::vector<Migration>& Migrations() const = 0;
    virtual int GetCoinsReward() const = 0;  // for the player whose rewards were converted
};

class MigrationsSettings : public BaseSettingsAsset, public MigrationInfo {  // assets/resources/Migrations.json
public:
    std::int32_t rewardCoins = 0;
    std::vector<Migration> migrations;
    REFLECT(rewardCoins, migrations)
    const std::vector<Migration>& Migrations() const override { return migrations; }
    int GetCoinsReward() const override { return rewardCoins; }
};

struct MigrationState {
    std::vector<std::string> migrations;  // that are done
    REFLECT(migrations)
};

// Runs each migration once for each player, when another version of the game last played his save.
class MigrationController : public Object, public Lodestar::Migrations, public MigrationEvents {
public:
    static constexpr const char* componentName = "migrations";
    void OnInjected() override;
    void Run() override;

private:
    void RunMigration(const std::string& name);
    bool IsKnown(const std::string& name) const;  // false, with a line in the log: misspelled, it would convert nothing
    void MarkAsDone();                            // all of them for a new player: his save needs none
    Dependency<CloudStorage> storage{this};
    Dependency<MigrationInfo> migrationInfo{this};
    Dependency<Core> core{this};
    std::optional<MigrationState> state;
};

}
