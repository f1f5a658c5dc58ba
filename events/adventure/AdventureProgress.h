#pragma once
#include "events/adventure/AdventureView.h"

namespace Bramblewick::Events {

// How far the player has come in the adventure.
class AdventureProgress {
public:
    virtual void StartLevel() = 0;  // the next one, through its start window; nothing after the last
    virtual int Level() const = 0;  // the next one, from 1; MaxLevel + 1: all are won
    virtual int MaxLevel() const = 0;
    virtual int PackNumber() const = 0;  // which set of levels, from 0
    virtual bool IsCheckpoint() const = 0;
    virtual bool IsEventFinished() const = 0;
    virtual int GetNearestCheckPoint() const = 0;  // where a lost level leads back to
    virtual int GetCurrentStageIndex() const = 0;
    virtual std::optional<int> ClosedStage(int level) const = 0;  // by winning this level
    virtual bool Visited() const = 0;                             // the player has seen the map
    virtual void SetVisited(bool value) = 0;
    virtual int LastBeatenLevel() const = 0;   // the highest in this run
    virtual bool HasBeatNewLevel() const = 0;  // the next level has never been won
    virtual AdventureChange TakeChange() = 0;  // to be shown, once
    virtual void SetProgress(int level) = 0;   // for developers
    virtual void ResetProgress() = 0;          // for a new run, with the next set of levels
    virtual void ShowNotEnoughResourceWindow() = 0;

protected:
    ~AdventureProgress() = default;
};

}
