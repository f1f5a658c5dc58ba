#pragma once
#include "tutorial/TutorialBlock.h"

namespace Bramblewick::Audio {
class AudioManager;
}

// While the player cares for an animal.
namespace Bramblewick::Tutorial {

// A hand shows what to do when he hesitates, a few times for each kind of care.
class AnimalInteractionReminderBlock : public TutorialBlock {
    void InitImpl() override;
    void CheckTriggersImpl() override;
    bool Activate(bool showReminder, bool hasTried = false);  // false: there is nothing to remind of
    void TapOrDeactivate();
    void ShowReminder(ZoneMode answer);
    Engine::Routine WatchCare();  // when it is over, the reminder goes, and all begins anew

    struct Reminder {
        const char* interaction;
        ZoneMode answer;
        Triggers::TriggerIntParameters count;  // so often it has been shown
    };
    static const Reminder reminders[];
    int Number(Triggers::TriggerIntParameters parameter) const {
        return triggerSystem->GetIntParameter(parameter).value_or(0);
    }
    bool IsReady() const;  // care waits for the player's finger
    bool isShowing = false, isWatching = false;
    int remindMaxCount = 0, remindSecondsWait = 0;
    RoutineHandle waitNoInteraction;
};

// A sound for the first care of each kind, and a word for the first animals that grow.
class DynamicTutorialsBlock : public TutorialBlock {
    void InitImpl() override;
    void CheckTriggersImpl() override;
    bool TakeFirst(const std::string& trigger);  // if it is ready; never again afterwards
    void Praise(const std::string& text);
    Dependency<Audio::AudioManager> audioManager{this};
};

}
