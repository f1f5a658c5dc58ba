#pragma once
#include "framework/core/Callback.h"
#include "services/Rewards.h"

namespace Engine {
class SceneObject;
}

namespace Bramblewick {

class FlyingInterfaceItemObject;

struct RewardFlight {
    bool flyThisObject = false;         // false: a copy of it flies
    Callback<> onComplete = {};         // it has arrived
    float timeDeferred = 0;             // seconds before it sets out
    bool animateTargetReaction = true;  // the counter jumps before onComplete
    bool chimes = true;                 // false: it has a sound of its own, or is paid
};

// Makes icons of rewards and flies them to the counters that they belong to. What they stand for is credited elsewhere:
// before, with the display left as it was, and shown when they arrive.
class IObjectRewardProvider {
public:
    virtual Engine::SceneObject* CreateRewardItemObject(const RewardItem& item) = 0;  // a root of the scene
    virtual Engine::SceneObject* CreateRewardItemObjectWithGlow(const RewardItem& item, bool glow) = 0;
    virtual void TryFlyObject(
        FlyingInterfaceItemObject& flyingObject, Engine::SceneObject& target, const RewardFlight& flight = {}) = 0;
    // To the counter of this kind, unless a target is given. None: only onComplete.
    virtual void TryFlyObject(FlyingInterfaceItemObject& flyingObject, ItemType itemType,
        Engine::SceneObject* target = nullptr, const RewardFlight& flight = {}) = 0;
    // A copy in the same place, over the interface.
    virtual FlyingInterfaceItemObject* CreateFlyingObject(const FlyingInterfaceItemObject& flyingObject) = 0;

protected:
    ~IObjectRewardProvider() = default;
};

}
