#pragma once
#include "triggers/Trigger.h"
#include <map>

namespace Bramblewick::Triggers {

// What is saved of a block.
struct SavedBlock {
    BlockStatus blockStatus{};
    int blockProgress = 0;  // not used
    bool IsActive = false;  // events reach its triggers; changed parameters always do
    std::string Key;
    int BlockIndex = 0;  // its number in reports, as it was when the block was new
    bool IsDynamic = false;
    REFLECT(blockStatus, blockProgress, IsActive, Key, BlockIndex, IsDynamic)
};

// The triggers of one script, and how far that script is. Triggers are made anew from the database in each
// run.
class TriggerBlock : public SavedBlock {
public:
    using Keys = std::vector<std::string>;

    // For one that isn't saved yet; Init comes next.
    void Create(const TriggersDB::TriggerBlock& info);
    // Throws InvalidOperationException when the database names what there isn't: then the block has no
    // triggers and is not active.
    void Init(const TriggersDB::TriggerBlock& info, const TriggerParametersGetter& parameters);

    void SetStatus(BlockStatus status);  // one that is switched off stays so
    Trigger* Find(const std::string& trigger) const;
    const std::vector<std::unique_ptr<Trigger>>& Triggers() const { return triggers; }  // in the database's order
    bool IsAnyTriggerReady() const;

    // ---- each tells TriggersReady which triggers it has made ready, in their order ----
    void OnEventHappened(TriggerEvents event);
    void OnTriggerDisposed(const std::string& trigger);
    void OnParameterChanged(ConditionType kind, int parameter);  // IntValue, and the parameter's value
    void CheckAllConditions();
    void Reset();  // to be played from the start
    std::function<void(const Keys&)> TriggersReady;

private:
    void Listen(const TriggersDB::Condition& condition, Trigger& trigger);
    template <class L, class F> void Collect(const L& some, F&& change);

    std::vector<std::unique_ptr<Trigger>> triggers;
    std::map<std::pair<ConditionType, int>, std::vector<Trigger*>> listeners;  // who reads a parameter
    Trigger* lastTrigger = nullptr;
};

}
