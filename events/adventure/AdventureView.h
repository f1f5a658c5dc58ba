#pragma once
#include "services/Rewards.h"

namespace Bramblewick::Farm::Info {
struct AnimalInfo;
}

namespace Bramblewick::Events {

enum class EventProgressChangeType : std::uint8_t { None, Downgrade, Upgrade };

// What has changed since the map was last seen.
struct AdventureChange {
    EventProgressChangeType type = EventProgressChangeType::None;
    int level = 1;             // the next one to play
    int from = 1;              // where the puppies stand at first
    bool isBrokenOff = false;  // the game was ended in the middle of a level, and nothing has been said yet
    bool isNewStage = false;   // a stage has been closed
    int stage = 0;             // that of `level`
    bool isFinished = false;   // there is no further level
    int diamonds = 0;          // just credited for a won level: they are seen arriving
    bool hasGift = false;      // of a closed stage: it is opened before the player's eyes
};

// The adventure's map. Whoever draws it names this in the COMPONENT line of the map's component; the rules find it in
// the scene "AdventureEvent".
struct AdventureView {
    virtual void ActivateView() = 0;  // the scene has come; then what there is to show, in this order:
    virtual void ShowProgress(const AdventureChange& change) = 0;
    virtual void ShowStageReward(const std::vector<RewardItem>& rewards) = 0;  // they are credited already
    virtual void ShowBoughtAnimal(const Farm::Info::AnimalInfo& animal) = 0;

protected:
    ~AdventureView() = default;
};

}
