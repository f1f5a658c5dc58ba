#pragma once
#include "framework/core/SceneLoader.h"
#include "services/GameStart.h"
#include "services/SessionTimeController.h"
#include "triggers/TriggerSystemImplementation.h"

namespace Bramblewick::Triggers {

// What rooms above this one ask of the trigger system, each in its own words.
class TriggerNeighbours : public Object,
                          public GameStart::Tutorials,
                          public SceneLoading::Triggers,
                          public SessionTriggers {
public:
    // A block that the database doesn't have counts as finished: nobody would ever end it.
    bool IsBlockFinished(const std::string& block) const override {
        return !triggers->IsInDatabase(block) || triggers->IsBlockFinished(block);
    }
    void CountSession() override {
        auto key = TriggerIntParameters::sessions_count;
        if (triggers->IsRegistered(key))
            triggers->SetIntParameter(key, triggers->GetIntParameter(key).value_or(0) + 1);
    }
    void SetPlayerLocation(const std::string& location) override {
        Set(TriggerStringParameters::player_location, location);
    }
    std::string LastSessionTime() const override {
        return triggers->GetStringValue(TriggerStringParameters::last_session_time).value_or("");
    }
    void SetLastSessionTime(const std::string& text) override { Set(TriggerStringParameters::last_session_time, text); }
    void PlayerReturnedSameDay() override { Notify(TriggerEvents::player_returned_same_day); }
    void PlayerReturnedNextDay() override { Notify(TriggerEvents::player_returned_next_day); }
    void PlayerReturnedThreeDay() override { Notify(TriggerEvents::player_returned_three_day); }

private:
    void Notify(TriggerEvents event) { triggers->NotifyEventHappened(event, 1); }
    // Scenes change and the game pauses also when the database is missing.
    void Set(TriggerStringParameters key, const std::string& value) {
        if (triggers->IsRegistered(key))
            triggers->SetStringParameter(key, value);
    }
    Dependency<TriggerSystemImplementation> triggers{this};
};

}
