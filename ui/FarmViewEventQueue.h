#pragma once
#include "engine/time/Routine.h"
#include "framework/core/Names.h"
#include <cstdint>
#include <memory>

// What is shown when the player comes home, one thing after the other: windows, rewards that fly to their
// place, phrases, lessons.
namespace Bramblewick::Farm {

// One such thing. Its Dependency fields are filled when it is added.
class AbstractFarmViewEvent : public Engine::Object {
public:
    // The lowest is shown first: story -100, calendar -90, lessons 0 to 12, offers 20.
    std::int32_t Priority = 0;
    float Delay = 0;                        // seconds; honoured only for the first one after an arrival
    virtual Engine::Routine Perform() = 0;  // the next one waits until this has run to its end
};

//     Reference<FarmViewEventQueue> queue{this};
// Each scene has its own, and what still waits in it goes with the scene.
class FarmViewEventQueue {
public:
    virtual void Init() = 0;  // the scene has come: begins
    // Never runs the thing inside the call. Among equal priorities the one added last comes first.
    virtual void AddEvent(std::unique_ptr<AbstractFarmViewEvent> event) = 0;
    virtual void Dispose() = 0;  // the scene goes: nothing runs any more
    // While the player looks at one animal: what runs goes on, the next thing waits.
    virtual bool Paused() const = 0;
    virtual void SetPaused(bool paused) = 0;

protected:
    ~FarmViewEventQueue() = default;
};

// Whoever may have something to show right after an arrival; the queue begins when all have decided.
enum class QueueLaunchDecision { DontKnow, No, Yes };
inline bool IsDecided(QueueLaunchDecision decision) { return decision != QueueLaunchDecision::DontKnow; }

struct FarmViewEventGenerator {
    virtual bool IsGeneratorAlwaysReady() const = 0;  // is not waited for
    // No begins as well: it only says that this one is done with its preparations.
    QueueLaunchDecision CanLaunchQueue = QueueLaunchDecision::DontKnow;

protected:
    ~FarmViewEventGenerator() = default;
};

}
