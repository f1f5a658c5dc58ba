#pragma once
#include "kinds/TriggerVocabulary.h"
#include "triggers/BlockStatus.h"
#include "ui/UiTriggers.h"
#include <optional>
#include <string>
#include <vector>

namespace Bramblewick::Triggers {

// What conditions read.
struct TriggerParametersGetter {
    // Nothing when the database doesn't have the parameter; for texts also when it is empty.
    virtual std::optional<int> GetIntParameter(TriggerIntParameters key) const = 0;
    virtual std::optional<float> GetFloatValue(TriggerFloatParameters key) const = 0;
    virtual std::optional<bool> GetBoolValue(TriggerBoolParameters key) const = 0;
    virtual std::optional<std::string> GetStringValue(TriggerStringParameters key) const = 0;
    virtual bool IsContainedInSet(TriggerSetParameters key, const std::string& value) const = 0;

protected:
    ~TriggerParametersGetter() = default;
};

// Remembers what the player has done, and says when it is time for the next lesson or reminder. The game
// tells it events and parameters; a trigger whose conditions have all passed, one after the other, is ready
// and announced once by TriggerReady. Its script then shows a step and disposes of it. Statuses of blocks and
// parameters are saved; triggers begin at their first condition in each run.
//     Dependency<TriggerSystem> triggers{this};
//     triggers->NotifyEventHappened(TriggerEvents::match3_won);
class TriggerSystem : public virtual TriggerParametersGetter, public virtual UiTriggers {
public:
    virtual void NotifyEventHappened(TriggerEvents key, int count = 1) = 0;  // count: always 1

    // ---- parameters; a key that the database doesn't have throws ----
    virtual void SetIntParameter(TriggerIntParameters key, int value) = 0;
    virtual void SetFloatParameter(TriggerFloatParameters key, float value) = 0;
    // Written only with the next save: for what changes often.
    virtual void SetNotSavedBoolParameter(TriggerBoolParameters key, bool value) = 0;
    virtual void SetStringParameter(TriggerStringParameters key, const std::string& value) = 0;
    virtual void AddToSet(TriggerSetParameters key, const std::string& value) = 0;
    virtual void RemoveFromSet(TriggerSetParameters key, const std::string& value) = 0;

    // ---- triggers; an unknown one is a line in the log ----
    // silent: triggers that wait for the end of this one don't hear of it
    virtual void DisposeTrigger(const std::string& trigger, bool silent = false) = 0;
    virtual void DisposeTriggers(bool silent, const std::vector<std::string>& triggers) = 0;
    virtual void ResetTrigger(const std::string& trigger) = 0;  // back to its first condition
    virtual void ForceTriggerReady(const std::string& trigger) = 0;
    virtual bool HasTrigger(const std::string& trigger) const = 0;
    virtual void NotifyTriggersReady() = 0;  // announces what has become ready in silence

    // ---- blocks ----
    virtual void ActivateBlock(const std::string& block) = 0;
    // Whether it was active at the start, or has been activated since.
    virtual bool HasBlock(const std::string& block) const = 0;
    // These two throw when there is no such block.
    virtual bool IsBlockActive(const std::string& block) const = 0;
    virtual BlockStatus GetBlockStatus(const std::string& block) const = 0;
    virtual bool IsBlockFinished(const std::string& block) const = 0;
    virtual bool IsAnyBlockTriggerReady(const std::string& block) const = 0;
    // Written only with the next save. One that is switched off stays so.
    virtual void ChangeBlockStatus(const std::string& block, BlockStatus status) = 0;
    virtual void ResetBlock(const std::string& block) = 0;  // to be played once more

protected:
    ~TriggerSystem() = default;
};

}
namespace Bramblewick {
using Triggers::TriggerSystem;
}
