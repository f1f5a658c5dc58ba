/*
 * Builds the state of the triggers at the start of the game and carries old saves over. A new
 * state is filled from the database by CreateDefaultState; a saved one is brought into line by
 * Load, which adds missing parameters, drops blocks that the database no longer has, and adds new
 * ones. The order inside Load matters, since blocks check their conditions against parameters
 * while they are rebuilt. Migrations are registered by name, and mark lessons as finished
 * according to the level and animals found in the older saves.
 */
#include "content/AssetLookup.h"
#include "triggers/MigrationSources.h"
#include "triggers/TriggerSystemImplementation.h"

// How the trigger system begins: what is saved of the blocks meets the database that the program has now.
namespace Bramblewick::Triggers {

void TriggerSystemImplementation::OnInjected() {
    DataController::OnInjected();
    storage->IgnoreChangesOf(componentName());
    FollowMigrations(*migrationEvents);
    AddMigrations();
}

// ---- parameters ----

// Adds those that are new. reset: those with resetOnStart take their start values again.
template <class K, class V, class T>
static void FillValues(TriggerState& state, const std::vector<V>& values, T V::* value, bool reset) {
    for (auto& entry : values) {
        try {
            // try_emplace leaves a saved value alone. With 5 saved and a start value of 0, the 5
            // stays, unless both `reset` and resetOnStart are set: then it becomes 0. K{} just
            // chooses the map.
            auto [place, isNew] = state.Values(K{}).try_emplace(Named<K>(entry.key), entry.*value);
            if (reset && !isNew && entry.resetOnStart)
                place->second = entry.*value;
        } catch (const Lodestar::InvalidOperationException& error) {
            // Caught inside the loop, so that one bad entry doesn't cost the others their place.
            Log::Error("A parameter of triggers is left out: " + std::string(error.what()));
        }
    }
}

// Apart from the other parameters because Load needs the sets earlier than the rest.
static void FillSets(TriggerState& state, const TriggersDB& database, bool reset) {
    FillValues<TriggerSetParameters>(state, database.info.setValues, &TriggersDB::TriggerSetValue::values, reset);
}

static void FillParameters(TriggerState& state, const TriggersDB& database, bool reset) {
    auto& info = database.info;
    FillValues<TriggerIntParameters>(state, info.intValues, &TriggersDB::Value<int>::value, reset);
    FillValues<TriggerFloatParameters>(state, info.floatValues, &TriggersDB::Value<float>::value, reset);
    FillValues<TriggerBoolParameters>(state, info.boolValues, &TriggersDB::Value<bool>::value, reset);
    FillValues<TriggerStringParameters>(state, info.stringValues, &TriggersDB::Value<std::string>::value, reset);
    FillSets(state, database, reset);
}

// ---- blocks ----

bool TriggerSystemImplementation::InitBlock(TriggerBlock& block, const TriggersDB::TriggerBlock& info) {
    try {
        block.Init(info, *this);
        // A broken block comes from the database with its key but no triggers, so it counts as
        // failed even when Init passes.
        return !info.isBroken;
    } catch (const std::logic_error& error) {
        Log::Error("The block of triggers " + info.key + " is left out: " + info.file + ": " + error.what());
        return false;
    }
}

void TriggerSystemImplementation::AddNewBlocks(TriggerState& state, const TriggersDB& database) {
    if (!database.info.isActive)
        return;
    for (auto& info : database.info.blocks) {
        // Blocks of the state are left as they are, with their progress; RebuildBlocks takes care
        // of those.
        if (state.blocks.Find(info.key))
            continue;
        auto& block = state.blocks[info.key];
        block.Create(info);
        // A new block that fails is taken out again, so the next start finds it missing and tries
        // once more.
        if (!InitBlock(block, info))
            state.blocks.Remove(info.key);
        else if (info.isActive)
            activeBlocks.insert(info.key);
    }
}

void TriggerSystemImplementation::RebuildBlocks(const TriggersDB& database) {
    std::vector<std::string> gone;
    for (auto& [key, block] : Data()->blocks) {
        auto info = std::ranges::find(database.info.blocks, key, &TriggersDB::TriggerBlock::key);
        // Just noted here and removed after the loop, as removing a block now would disturb the
        // walk over the same container.
        if (info == database.info.blocks.end())
            gone.push_back(key);
        else if (InitBlock(block, *info))
            block.CheckAllConditions();
    }
    for (auto& key : gone)
        Data()->blocks.Remove(key);
}

void TriggerSystemImplementation::FillIndex() {
    triggerToBlock.clear();
    for (auto& [key, block] : Data()->blocks)
        for (auto& trigger : block.Triggers())
            if (!triggerToBlock.emplace(trigger->Key(), &block).second)
                Log::Error("The trigger {0} stands in two blocks; that of {1} can't be found", trigger->Key(), key);
}

std::unique_ptr<TriggerState> TriggerSystemImplementation::CreateDefaultState() {
    triggerToBlock.clear();  // names blocks of the state that goes
    auto state = std::make_unique<TriggerState>();
    TriggersDB database;
    database.Load(AssetLookup::Of(world()));
    // All parameters are new to an empty state, so `reset` makes no difference here. They come
    // before the blocks, whose conditions may name them.
    FillParameters(*state, database, false);
    AddNewBlocks(*state, database);
    return state;
}

void TriggerSystemImplementation::Load() {
    DataController::Load();
    TriggersDB database;
    // Without a database there are no lessons in this run; what is saved of them stays as it is.
    if (!database.Load(AssetLookup::Of(world())))
        return;
    FillSets(*Data(), database, false);  // conditions can't ask a set that isn't there
    // The index follows the rebuilding, so that it holds no pointer to a block that has just been
    // removed.
    RebuildBlocks(database);
    FillIndex();
    if (database.info.isActive)
        for (auto& [key, block] : Data()->blocks) {
            if (block.IsActive)
                activeBlocks.insert(key);
            // Blocks hand over their ready keys here instead of announcing them. The list waits
            // until NotifyTriggersReady, so no handler runs in the middle of a block's work.
            block.TriggersReady = [this](const TriggerBlock::Keys& ready) {
                readyTriggers.insert(readyTriggers.end(), ready.begin(), ready.end());
            };
        }
    // A block that an update has brought is heard of in the next run.
    AddNewBlocks(*Data(), database);
    logsEnabled = database.info.logsActive;
    // Parameters with resetOnStart go back to their start values last: while RebuildBlocks checked
    // the conditions, the saved values were still in force.
    FillParameters(*Data(), database, true);
}

void TriggerSystemImplementation::Init() {
    // From level 2 on the block keeps its saved progress. At level 1 it starts over each time,
    // even if it was partly done.
    if (!saga || saga->ProceedLevel() != 1)
        return;
    ActivateBlock("tutorial_game_start");
    ResetBlock("tutorial_game_start");
}

// ---- saves of older versions ----

int TriggerSystemImplementation::SavedLevel() { return sagaMigrationInfo ? sagaMigrationInfo->LoadProceedLevel() : 1; }

int TriggerSystemImplementation::SavedAnimals() {
    return farmMigrationInfo ? farmMigrationInfo->CountAnimalsWithoutDogs() : 0;
}

// Works in one direction: a false `finished` leaves the status as it is and doesn't set it back.
void TriggerSystemImplementation::SetFinishedIf(const char* block, bool finished) {
    if (finished)
        ChangeBlockStatus(block, BlockStatus::FINISHED);
}

void TriggerSystemImplementation::AddMigrations() {
    auto finish = [this] {
        // Tells the conditions of the saved level, and saves by itself just when the number
        // changes. The Save after it makes sure that block statuses set before are kept too.
        SetIntParameter(TriggerIntParameters::saga_level, SavedLevel());
        Save();
    };
    auto reset = [this] { Reset(); };

    // These two drop the old state before the start and rebuild progress from what the player has.
    for (auto* id : {"Migration_1_0_2", "Migration_1_4_0"}) {
        AddMigration(std::string(id) + "_BeforeStart", reset);
        // Chooses whether a second animal counts. With two animals, both buying lessons are
        // finished for 1_4_0, but just the first for 1_0_2.
        bool knowsSecondAnimal = std::string_view(id) == "Migration_1_4_0";
        AddMigration(std::string(id) + "_Complete", [this, finish, knowsSecondAnimal] {
            SetFinishedIf("tutorial_game_start", SavedLevel() > 1);
            SetFinishedIf("tutorial_buy_animal", SavedAnimals() > 0);
            SetFinishedIf("tutorial_buy_second_animal", knowsSecondAnimal && SavedAnimals() > 1);
            finish();
        });
    }

    AddMigration("Migration_1_1_0_BeforeStart", [this] { Load(); });
    AddMigration("Migration_1_1_0_Start", [this] {
        // A player still on level 1 begins anew; one further on keeps the loaded state.
        if (SavedLevel() == 1)
            Reset();
        SetIntParameter(TriggerIntParameters::saga_level, SavedLevel());
    });
    AddMigration("Migration_1_1_0_Complete", [this] {
        // Sets the status either way, unlike SetFinishedIf: with no animals the block goes back to
        // NOT_STARTED, whatever was saved.
        ChangeBlockStatus("tutorial_buy_animal", SavedAnimals() ? BlockStatus::FINISHED : BlockStatus::NOT_STARTED);
        Save();
    });

    // Calls the base on purpose: the saved state is read as it is, without rebuilding blocks or
    // resetting parameters.
    AddMigration("Migration_1_3_0_BeforeStart", [this] { DataController::Load(); });
    AddMigration("Migration_1_3_0_Complete", [this] {
        TriggersDB database;
        database.Load(AssetLookup::Of(world()));
        // With `reset` false this adds the parameters that the save lacks and leaves its own
        // values alone.
        FillParameters(*Data(), database, false);
        Save();
    });

    for (auto* id : {"Migration_1_4_2", "Migration_1_4_3"}) {
        AddMigration(std::string(id) + "_BeforeStart", reset);
        AddMigration(std::string(id) + "_Complete", [this, finish] {
            SetFinishedIf("tutorial_game_start", SavedLevel() > 1);
            // Here a player without animals gets IN_PROGRESS, where 1_1_0 sets NOT_STARTED.
            ChangeBlockStatus("tutorial_buy_animal", SavedAnimals() ? BlockStatus::FINISHED : BlockStatus::IN_PROGRESS);
            finish();
        });
    }
}

}  // namespace Bramblewick::Triggers
