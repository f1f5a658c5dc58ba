#pragma once
#include "engine/base/Event.h"
#include "farm/world/FarmRecords.h"
#include "framework/core/Callback.h"

namespace Bramblewick::Wishes {
class Wish;
}

// One animal and one building of the farm as the rest of the game works with them: each change is saved. They are made
// anew whenever the farm is prepared, so hold a Ptr and ask again after a load.
namespace Bramblewick::Farm {

class AnimalController : public Engine::Object {
public:
    Engine::Event<> OnStateModified, OnWishChanged;
    Engine::Event<AnimalController&> OnUpgraded;

    virtual const Info::AnimalInfo& Info() const = 0;
    virtual bool IsFullyUpgraded() const = 0;
    virtual bool IsBaby() const = 0;
    virtual Wishes::Wish& Wish() const = 0;  // never none: an animal without one has an empty wish
    virtual int CompleteWish() = 0;          // it grows by a level
    virtual void ForceToWish(std::shared_ptr<Wishes::Wish> wish) = 0;
    virtual void UnforceToWish() = 0;
    virtual void UpdateWish() = 0;
    virtual void SetName(const std::string& name) = 0;
    virtual void SetAccessory(const std::string& key) = 0;  // it owns the accessory from then on
    virtual bool HasHeart() const = 0;
    virtual void ActivateHeart() = 0;
    virtual void DeactivateHeart() = 0;
    virtual void ApplyHeart() = 0;  // becomes a life of the player
    Info::AnimalPlacementType Placement() const { return Info().Placement; }
};

namespace Info {

class BuildingController : public Engine::Object {
public:
    Engine::Event<> OnModified, OnPositionChanged;
    Engine::Event<const std::string&, Callback<>> OnSkinChanged;  // skin, and what to call once it is shown

    virtual const BuildingState& State() const = 0;
    virtual int MaxLevel() const = 0;
    bool IsMaxLevel() const { return State().Level == MaxLevel(); }
    virtual void MoveTo(Point position) = 0;
    virtual void SetSkin(const std::string& key) = 0;
    virtual void Upgrade(bool notifySkinChanged = true) = 0;
    virtual void NotifySkinChanged() = 0;
    // Of a blocker that can be cleared; nullptr for all others.
    virtual ClearableBuildingState* Clearable() = 0;
};

}
}
