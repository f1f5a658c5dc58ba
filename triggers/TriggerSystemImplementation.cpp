/*
 * Takes events, parameter changes and disposals, passes them to the blocks of triggers, and
 * announces the triggers that become ready through them. A setter stores its value in the state
 * behind Data(), saves if that altered something, and then tells each block. The blocks put the
 * keys of ready triggers into readyTriggers, and NotifyTriggersReady empties that list once the
 * loop over the blocks is done. Single triggers are found by key through triggerToBlock, which has
 * to be filled by Load first. Without a state, lookups find nothing, while setting a parameter or
 * using a set fails its check.
 */
#include "triggers/TriggerSystemImplementation.h"
#include "services/Analytics.h"

namespace Bramblewick::Triggers {

using Lodestar::InvalidOperationException;

// ---- announcements ----

void TriggerSystemImplementation::NotifyTriggersReady() {
    // Leaving early also spares the Save below, so callers may call this after each change at
    // little cost.
    if (readyTriggers.empty())
        return;
    // Handlers may call back: what becomes ready by that is announced by their own calls.
    auto ready = std::exchange(readyTriggers, {});
    for (auto& trigger : ready) {
        if (logsEnabled)
            Log::Info("Trigger {0} ready", trigger);
        TriggerReady(trigger);
    }
    // One Save serves the whole list, after the last handler has run.
    Save();
}

void TriggerSystemImplementation::NotifyEventHappened(TriggerEvents key, int) {
    if (logsEnabled)
        Log::Info("Event happened: {0}", key);
    if (!Data())
        return;
    // Blocks just collect ready keys during this loop. Handlers run after it, in
    // NotifyTriggersReady, so what they do to the blocks can't disturb the walk over them.
    for (auto& [name, block] : Data()->blocks)
        block.OnEventHappened(key);
    NotifyTriggersReady();
}

// ---- parameters ----

template <class K, class T> bool TriggerSystemImplementation::Store(K key, const T& value, const char* kind) {
    // IsRegistered is false without a state too, so this check is what allows the next line to use
    // Data() without asking.
    Check::True<InvalidOperationException>(
        IsRegistered(key), "Trying to set " + std::string(kind) + " parameter {0}, while it was not registered.", key);
    // The type of the key chooses the map. The key is known to be in it, so the index operator
    // adds nothing.
    auto& stored = Data()->Values(key)[key];
    if (stored == value)
        return false;
    stored = value;
    return true;
}

// Conditions see a parameter as its kind and a plain number, because keys of different enums may
// share a number: the kind keeps them apart.
template <class K> void TriggerSystemImplementation::ParameterChanged(ConditionType kind, K key) {
    for (auto& [name, block] : Data()->blocks)
        block.OnParameterChanged(kind, int(key));
    NotifyTriggersReady();
}

// Blocks are told even when the value stays the same, and just the Save is spared: setting 3 over
// 3 makes Store return false, yet ParameterChanged still runs. Storing comes first, so that
// conditions that ask for the value get the new one.
void TriggerSystemImplementation::SetIntParameter(TriggerIntParameters key, int value) {
    if (Store(key, value, "int"))
        Save();
    ParameterChanged(ConditionType::IntValue, key);
}

void TriggerSystemImplementation::SetFloatParameter(TriggerFloatParameters key, float value) {
    if (Store(key, value, "float"))
        Save();
    ParameterChanged(ConditionType::FloatValue, key);
}

void TriggerSystemImplementation::SetBoolParameter(TriggerBoolParameters key, bool value) {
    if (Store(key, value, "bool"))
        Save();
    ParameterChanged(ConditionType::BoolValue, key);
}

// The value goes into the same map as the saved ones, but isn't a reason to save by itself. If it
// makes a trigger ready, NotifyTriggersReady saves all the same.
void TriggerSystemImplementation::SetNotSavedBoolParameter(TriggerBoolParameters key, bool value) {
    Store(key, value, "bool");
    ParameterChanged(ConditionType::BoolValue, key);
}

void TriggerSystemImplementation::SetStringParameter(TriggerStringParameters key, const std::string& value) {
    if (Store(key, value, "string"))
        Save();
    ParameterChanged(ConditionType::StringValue, key);
}

// One lookup for all kinds of parameter: `values` points to the member map to search. No state and
// an unknown key both give nothing, so getters don't throw where setters do.
template <class M, class K>
static std::optional<typename M::mapped_type> Find(const TriggerState* state, M TriggerState::* values, K key) {
    if (!state)
        return {};
    auto found = (state->*values).find(key);
    return found == (state->*values).end() ? std::nullopt : std::optional(found->second);
}

std::optional<int> TriggerSystemImplementation::GetIntParameter(TriggerIntParameters key) const {
    return Find(Data(), &TriggerState::intValues, key);
}

std::optional<float> TriggerSystemImplementation::GetFloatValue(TriggerFloatParameters key) const {
    return Find(Data(), &TriggerState::floatValues, key);
}

std::optional<bool> TriggerSystemImplementation::GetBoolValue(TriggerBoolParameters key) const {
    return Find(Data(), &TriggerState::boolValues, key);
}

std::optional<std::string> TriggerSystemImplementation::GetStringValue(TriggerStringParameters key) const {
    auto value = Find(Data(), &TriggerState::stringValues, key);
    // An empty text counts as no value, so callers can't tell it from a parameter that is missing.
    return value && !value->empty() ? value : std::nullopt;
}

// The reference leads into the state itself: what callers change through it is changed in the
// saved data, and they must call Save. `failure` takes the value as {0} and the key as {1}.
std::vector<std::string>& TriggerSystemImplementation::ExistingSet(
    TriggerSetParameters key, std::string_view failure, const std::string& value) const {
    Check::True<InvalidOperationException>(IsRegistered(key), failure, value, key);
    return Data()->setValues[key];
}

void TriggerSystemImplementation::AddToSet(TriggerSetParameters key, const std::string& value) {
    auto& set = ExistingSet(key, "Trying to add {0} to set {1}, while set was not registered.", value);
    // Keeps a value from being added twice. A value that is there already changes nothing and
    // saves nothing.
    if (std::ranges::find(set, value) != set.end())
        return;
    set.push_back(value);
    Save();
}

void TriggerSystemImplementation::RemoveFromSet(TriggerSetParameters key, const std::string& value) {
    auto& set = ExistingSet(key, "Trying to remove {0} from set {1}, while set was not registered.", value);
    auto found = std::ranges::find(set, value);
    if (found == set.end())
        return;
    set.erase(found);
    Save();
}

bool TriggerSystemImplementation::IsContainedInSet(TriggerSetParameters key, const std::string& value) const {
    auto& set = ExistingSet(key, "Trying to find if {0} contains in set {1}, while set was not registered.", value);
    return std::ranges::find(set, value) != set.end();
}

// ---- triggers ----

Trigger* TriggerSystemImplementation::FindTrigger(const std::string& trigger) const {
    auto found = triggerToBlock.find(trigger);
    // Two steps: the index gives the block, and the block looks for the trigger among its own.
    return found == triggerToBlock.end() ? nullptr : found->second->Find(trigger);
}

// For callers that go on without the trigger: the result may be null, and the warning depends on
// logsEnabled.
Trigger* TriggerSystemImplementation::FindTrigger(const std::string& trigger, const char* warning) const {
    auto* found = FindTrigger(trigger);
    if (!found && logsEnabled)
        Log::Warning(warning, trigger);
    return found;
}

static const char* const unknown = "Trying to check nonexistent trigger with key {0}.Ignoring.";

bool TriggerSystemImplementation::IsTriggerReady(const std::string& trigger) {
    auto* found = FindTrigger(trigger, unknown);
    return found && found->IsReady();
}

bool TriggerSystemImplementation::IsTriggerDisposed(const std::string& trigger) {
    auto* found = FindTrigger(trigger, unknown);
    return found && found->IsDisposed();
}

// Disposes of one trigger without saving or telling the blocks, which DisposeTriggers does for the
// whole list. True means that something changed; an unknown or already disposed trigger gives
// false and is not reported again.
bool TriggerSystemImplementation::DisposeStep(const std::string& trigger) {
    auto* found = FindTrigger(trigger, "Trying to dispose nonexistent trigger with key {0}.Ignoring.");
    if (!found || found->IsDisposed())
        return false;
    // at() can't fail here, since FindTrigger has just found the key in the same index.
    if (analytics)
        analytics->LogEvent(AnalyticsWords::FTUECategory, "", trigger, AnalyticsWords::StartAction, 0,
            Common::TriggerInfo{triggerToBlock.at(trigger)->BlockIndex, found->IndexInBlock()});
    found->Dispose();
    return true;
}

// Goes to all blocks, not just the owner, as a condition of type TriggerDisposed may name a
// trigger of another block.
void TriggerSystemImplementation::TellDisposed(const std::string& trigger) {
    if (Data())
        for (auto& [name, block] : Data()->blocks)
            block.OnTriggerDisposed(trigger);
}

void TriggerSystemImplementation::DisposeTrigger(const std::string& trigger, bool silent) {
    DisposeTriggers(silent, {trigger});
}

// Works in three rounds: dispose of all, save once, then tell the blocks. So conditions that ask
// about several of these triggers find all of them disposed of at the first call. With silent, the
// last round and the announcement are left out.
void TriggerSystemImplementation::DisposeTriggers(bool silent, const std::vector<std::string>& triggers) {
    bool any = false;
    // Each trigger must get its step even after one has succeeded, so the results are joined with
    // |=, which doesn't cut short as || would. For {a, b} with a disposed of before, b alone sets
    // `any`, and both are told below.
    for (auto& trigger : triggers)
        any |= DisposeStep(trigger);
    if (any)
        Save();
    if (silent)
        return;
    for (auto& trigger : triggers)
        TellDisposed(trigger);
    NotifyTriggersReady();
}

void TriggerSystemImplementation::ResetTrigger(const std::string& trigger) {
    if (auto* found = FindTrigger(trigger, "Trying to reset nonexistent trigger with key {0}.Ignoring.")) {
        found->Reset();
        Save();
    }
}

void TriggerSystemImplementation::ForceTriggerReady(const std::string& trigger) {
    auto* found = FindTrigger(trigger);
    if (!found)
        return Log::Warning("Cannot force ready trigger {0}, trigger system has none.", trigger);
    // Skips the conditions, and announces the trigger at once instead of through readyTriggers.
    found->ForceReady();
    TriggerReady(trigger);
}

// ---- blocks ----

TriggerBlock* TriggerSystemImplementation::FindBlock(const std::string& block) const {
    return Data() ? Data()->blocks.Find(block) : nullptr;
}

// For callers that can't go on without the block: where FindBlock gives null, this throws
// std::out_of_range.
TriggerBlock& TriggerSystemImplementation::ExistingBlock(const std::string& block) const {
    auto* found = FindBlock(block);
    Check::NotNull<std::out_of_range>(
        found, "There is no block of triggers {0}: write its file in triggers/, and name it in triggers.json", block);
    return *found;
}

// Doesn't turn a block on: it enters a block whose own IsActive is set already. Unknown or
// inactive blocks are passed over, and entering one twice has no effect.
void TriggerSystemImplementation::ActivateBlock(const std::string& block) {
    if (auto* found = FindBlock(block); found && found->IsActive)
        activeBlocks.insert(block);
}

bool TriggerSystemImplementation::IsBlockFinished(const std::string& block) const {
    auto* found = FindBlock(block);
    return found && found->blockStatus == BlockStatus::FINISHED;
}

bool TriggerSystemImplementation::IsAnyBlockTriggerReady(const std::string& block) const {
    auto* found = FindBlock(block);
    return found && found->IsAnyTriggerReady();
}

// Leaves saving to the caller, so that several blocks can be changed before one Save. An unknown
// block is ignored.
void TriggerSystemImplementation::ChangeBlockStatus(const std::string& block, BlockStatus status) {
    if (auto* found = FindBlock(block))
        found->SetStatus(status);
}

void TriggerSystemImplementation::ResetBlock(const std::string& block) {
    auto* found = FindBlock(block);
    if (!found)
        return;
    found->Reset();
    Save();
}

}
