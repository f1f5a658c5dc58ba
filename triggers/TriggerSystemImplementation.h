/*
 * Declares the component that keeps the state of all triggers, answers questions about them, and
 * announces those that become ready. Its methods fall into parameters, triggers, blocks, and the
 * start with its migrations, which has a source file of its own. All of them share the state
 * behind Data(), and three members that aren't part of it: activeBlocks, readyTriggers and
 * triggerToBlock. These are filled while the state is loaded, so Load has to run before triggers
 * can be found by key.
 */
#pragma once
#include "framework/core/Offered.h"
#include "framework/core/SagaInfo.h"
#include "framework/link/Migrations.h"
#include "framework/persistence/DataController.h"
#include "triggers/TriggerState.h"
#include "triggers/TriggerSystem.h"
#include "ui/FarmViewEventQueue.h"

namespace Bramblewick {
// Named here for the Offered members alone; a source file that calls into one of them needs its
// full definition.
class Analytics;
struct FarmMigrationInfo;
struct SagaMigrationInfo;
}

namespace Bramblewick::Triggers {

// The base DataController brings loading and saving of the state, and this class overrides Load,
// Init and CreateDefaultState to join that state with the database.
class TriggerSystemImplementation : public DataController<TriggerState>,
                                    public virtual TriggerSystem,
                                    public Farm::FarmViewEventGenerator {
public:
    const char* componentName() const override { return "triggers"; }
    void OnInjected() override;

    void NotifyEventHappened(TriggerEvents key, int count) override;
    void NotifyTriggersReady() override;

    void SetIntParameter(TriggerIntParameters key, int value) override;
    void SetFloatParameter(TriggerFloatParameters key, float value) override;
    void SetBoolParameter(TriggerBoolParameters key, bool value) override;
    void SetNotSavedBoolParameter(TriggerBoolParameters key, bool value) override;
    void SetStringParameter(TriggerStringParameters key, const std::string& value) override;
    void AddToSet(TriggerSetParameters key, const std::string& value) override;
    void RemoveFromSet(TriggerSetParameters key, const std::string& value) override;
    std::optional<int> GetIntParameter(TriggerIntParameters key) const override;
    std::optional<float> GetFloatValue(TriggerFloatParameters key) const override;
    std::optional<bool> GetBoolValue(TriggerBoolParameters key) const override;
    std::optional<std::string> GetStringValue(TriggerStringParameters key) const override;
    bool IsContainedInSet(TriggerSetParameters key, const std::string& value) const override;
    // A parameter counts as registered once its map has the key, which FillValues sees to from the
    // database. Setters and sets depend on this.
    template <class K> bool IsRegistered(K key) const { return Data() && Data()->Values(key).contains(key); }

    bool IsTriggerReady(const std::string& trigger) override;
    bool IsTriggerDisposed(const std::string& trigger) override;
    void DisposeTrigger(const std::string& trigger, bool silent) override;
    void DisposeTriggers(bool silent, const std::vector<std::string>& triggers) override;
    void ResetTrigger(const std::string& trigger) override;
    bool HasTrigger(const std::string& trigger) const override { return FindTrigger(trigger); }
    void ForceTriggerReady(const std::string& trigger) override;

    void ActivateBlock(const std::string& block) override;
    // Asks activeBlocks, so a block that the state holds but that hasn't been entered there gives
    // false.
    bool HasBlock(const std::string& block) const override { return activeBlocks.contains(block); }
    // Reads the block's own flag and not activeBlocks, so it can differ from HasBlock. An unknown
    // block throws, here and in GetBlockStatus.
    bool IsBlockActive(const std::string& block) const override { return ExistingBlock(block).IsActive; }
    BlockStatus GetBlockStatus(const std::string& block) const override { return ExistingBlock(block).blockStatus; }
    bool IsBlockFinished(const std::string& block) const override;
    bool IsAnyBlockTriggerReady(const std::string& block) const override;
    void ChangeBlockStatus(const std::string& block, BlockStatus status) override;
    void ResetBlock(const std::string& block) override;
    // Looks at the blocks in the state, so a block that was left out at the start gives false even
    // if triggers.json names it.
    bool IsInDatabase(const std::string& block) const { return FindBlock(block); }

    bool IsGeneratorAlwaysReady() const override { return true; }

private:
    // ---- the start and migrations: TriggerSystemStart.cpp ----
    void Load() override;
    void Init() override;
    std::unique_ptr<TriggerState> CreateDefaultState() override;
    // False when the block can't be used; the reason is then in the log, and the caller decides
    // whether the block stays.
    bool InitBlock(TriggerBlock& block, const TriggersDB::TriggerBlock& info);
    void RebuildBlocks(const TriggersDB& database);
    void AddNewBlocks(TriggerState& state, const TriggersDB& database);
    void FillIndex();
    void AddMigrations();
    int SavedLevel();
    int SavedAnimals();
    void SetFinishedIf(const char* block, bool finished);

    // True when the value differs from the stored one, which tells the setter to save.
    template <class K, class T> bool Store(K key, const T& value, const char* kind);
    template <class K> void ParameterChanged(ConditionType kind, K key);
    std::vector<std::string>& ExistingSet(
        TriggerSetParameters key, std::string_view failure, const std::string& value) const;
    TriggerBlock* FindBlock(const std::string& block) const;
    TriggerBlock& ExistingBlock(const std::string& block) const;
    Trigger* FindTrigger(const std::string& trigger) const;
    Trigger* FindTrigger(const std::string& trigger, const char* warning) const;
    bool DisposeStep(const std::string& trigger);
    void TellDisposed(const std::string& trigger);

    Engine::Dependency<MigrationEvents> migrationEvents{this};
    // An Offered member may be empty, and is tested before each use; without one, migrations fall
    // back on the values of a new game.
    Offered<Analytics> analytics{this};
    Offered<SagaInfo> saga{this};
    Offered<SagaMigrationInfo> sagaMigrationInfo{this};
    Offered<FarmMigrationInfo> farmMigrationInfo{this, "MyFarm"};

    // Stays on until Load has read logsActive, so troubles before that are logged.
    bool logsEnabled = true;
    // Keys of blocks in use in this run, gathered again at each start from the flags of the
    // blocks.
    std::unordered_set<std::string> activeBlocks;
    std::vector<std::string> readyTriggers;  // not announced yet
    // Points into the blocks of the current state without owning them. It has to be cleared or
    // filled again whenever that state is replaced or blocks are removed, or the pointers dangle.
    std::unordered_map<std::string, TriggerBlock*> triggerToBlock;
};

}
