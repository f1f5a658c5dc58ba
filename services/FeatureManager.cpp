#include "services/FeatureManager.h"
#include "framework/core/Check.h"
#include <algorithm>

namespace Bramblewick::Features {

void FeatureSettings::Validate() const {
    for (auto& entry : features) {
        Check::False(entry.Feature == Feature::Unknown, "Config: Unknown feature detected");
        Check::True(std::ranges::count(features, entry) == 1, "Config: feature duplicating");
    }
}

bool FeatureManager::IsFeatureEnabled(Feature feature) const {
    int level = saga ? saga->ProceedLevel() : 1;
    return std::ranges::any_of(settings->features,
        [&](const FeatureEntry& entry) { return entry.Feature == feature && entry.Level <= level; });
}

}
