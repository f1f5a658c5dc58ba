#pragma once
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/Core.h"
#include "framework/core/Offered.h"
#include "framework/core/SagaInfo.h"

namespace Bramblewick::Features {

enum class Feature : std::int32_t {
    Unknown = -1,
    PiggyBank = 0,
    AnimalBoosters = 1,
    NarrativeSystem = 2,
    AnimalCollection = 3,
    EventAdventure = 100,
    EventStoreroom = 101
};
ENUM(Feature, Unknown, PiggyBank, AnimalBoosters, NarrativeSystem, AnimalCollection, EventAdventure, EventStoreroom)

struct FeatureEntry {
    Features::Feature Feature = Features::Feature::Unknown;
    std::int32_t Level = 1;  // the next match-3 level from which it is open
    REFLECT(Feature, Level)
    bool operator==(const FeatureEntry&) const = default;
};

class FeatureSettings : public BaseSettingsAsset {
public:
    std::vector<FeatureEntry> features;  // of several for one feature the lowest level counts
    REFLECT(features)
    void Validate() const;  // throws CheckingException
};

// What opens as the player comes further in the saga. What isn't listed never opens.
class FeatureManager : public Object {
public:
    bool IsFeatureEnabled(Feature feature) const;

private:
    Dependency<FeatureSettings> settings{this};
    Offered<SagaInfo> saga{this};
};

}

namespace Bramblewick {
using Features::Feature;
using Features::FeatureManager;
}
