#pragma once
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Ranges.h"

namespace Bramblewick::Farm {

namespace MapObjects::Animals {
class AnimalView;
}

// Who may be sent for a stroll: the farm's view answers, on the same object.
class Strolling {
public:
    virtual bool IsLoaded() const = 0;
    virtual std::vector<MapObjects::Animals::AnimalView*> GetAvailableToMovingAnimals() const = 0;

protected:
    ~Strolling() = default;
};

// Lets animals with which nobody is busy stroll about, a few at a time.
class FarmAI : public BaseBehaviour {
public:
    void DefaultProcessAI();                 // once round
    bool CouldMoveToRandomPosition() const;  // one throw of the dice
    COMPONENT(FarmAI, BaseBehaviour)
    REFLECT(RandomMoveThreshold, RandomMoveLimit, Delay)
protected:
    void OnStart() override { StartRoutine(Process()); }

private:
    Engine::Routine Process();
    Engine::Self<Strolling> farmView{this};
    int RandomMoveThreshold = 85;
    IntRange RandomMoveLimit{0, 101};
    FloatRange Delay{2, 5};  // seconds between two rounds
};

}
