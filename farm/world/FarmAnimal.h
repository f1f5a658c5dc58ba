/*
 * Declares the controller that stands between one animal's saved record and the rest of the game.
 * Reads come straight from the record, and changes go through methods that raise events. The
 * present wish is held here and is not part of the record.
 */
#pragma once
#include "farm/world/FarmControllers.h"
#include "framework/core/Offered.h"

namespace Lodestar {
class Core;
}
namespace Bramblewick {
class Analytics;
namespace Match3 {
class Match3LivesController;
}
namespace Narrative {
class NarrativeEvent;
}
namespace Triggers {
class TriggerSystem;
}
namespace Wishes {
class WishController;
}
}

namespace Bramblewick::Farm {

namespace Settings {
class FarmSettings;
}

// The controller of one saved animal. It writes into the farm's own record, which outlives it.
class FarmAnimal : public AnimalController {
public:
    explicit FarmAnimal(Info::AnimalState& record) : state(record) {}
    void OnInjected() override;

    const Info::AnimalInfo& Info() const override { return state; }
    bool IsFullyUpgraded() const override;
    bool IsBaby() const override { return state.Level == 0; }
    // Valid once OnInjected has put the empty wish in place; before that the pointer is null.
    Wishes::Wish& Wish() const override { return *wish; }
    int CompleteWish() override;
    void ForceToWish(std::shared_ptr<Wishes::Wish> other) override;
    void UnforceToWish() override;
    void UpdateWish() override;
    void SetName(const std::string& name) override;
    void SetAccessory(const std::string& key) override;
    bool HasHeart() const override { return state.HasHeart; }
    void ActivateHeart() override { SetHeart(true); }
    void DeactivateHeart() override { SetHeart(false); }
    void ApplyHeart() override;

private:
    void Upgrade();
    void SetHeart(bool has);
    void Report(const char* action, const std::string& name) const;

    // Refers to the list element itself, so the controller must be dropped before its record.
    Info::AnimalState& state;
    std::shared_ptr<Wishes::Wish> wish;
    Dependency<Settings::FarmSettings> settings{this};
    Dependency<Lodestar::Core> core{this};
    Dependency<Triggers::TriggerSystem> triggers{this};
    Dependency<Analytics> analytics{this};
    // The three from here on may be absent and are tested before use; the dependencies above are
    // used without a test.
    Offered<Wishes::WishController> wishes{this};
    Offered<Match3::Match3LivesController> lives{this};
    Offered<Narrative::NarrativeEvent> narrative{this};
};

}
