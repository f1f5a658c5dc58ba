#pragma once
#include "services/AnalyticsInfo.h"
#include "services/AnalyticsVocabulary.h"
#include <variant>

// Reports of what players do, for those who make the game better. No report may hold a secret or a save.
namespace Bramblewick {

// ---- what some events carry ----

struct ItemInfo {  // economy, "soft" and "powerup": one kind of goods or boosters came or went
    std::string name;
    std::int32_t count = 0;
    bool collectAfterIAP = false;  // it came with a purchase
};

struct LevelEndInfo {  // progression, "level", "end"
    std::optional<Counts<std::int32_t>> rewards = {};
    std::optional<Counts<float>> closeness = {};  // by goal, how much of it was reached
    std::optional<Counts<std::int32_t>> usedBoosters = {};
    std::optional<AnalyticsMatch3ProgressInfo> progressInfo = {};
};

struct FarmInfo {  // farm
    OptionalText type = {}, name = {}, context = {};
    OptionalInt level = {};
};

struct DownloadInfo {  // download
    std::string name;
    OptionalInt seconds = {};
};

namespace Common {
struct TriggerInfo {  // ftue: a step of a tutorial
    std::int32_t blockId = 0, stepId = 0;
};
}

struct ProductId {  // iap, "end"
    std::string id;
};

// AnalyticsPremium: economy, "premium": diamonds came or went.
using AnalyticsParameters = std::variant<std::monostate, ItemInfo, AnalyticsPremium, LevelEndInfo, FarmInfo,
    DownloadInfo, Common::TriggerInfo, ProductId>;

// ---- the two ways to report ----

class Analytics {
public:
    // The words are those of AnalyticsVocabulary.h:
    //     LogEvent(EconomyCategory, PremiumType, Locations::Bank, CollectAction, 100, AnalyticsPremium{{}, 100});
    // Nothing is reported before the core has started.
    virtual void LogEvent(const std::string& category, const std::string& type, const std::string& name,
        const std::string& action, std::int64_t value = 0, const AnalyticsParameters& parameters = {}) = 0;

protected:
    ~Analytics() = default;
};

class PlacementIntegrator {
public:
    virtual void LogPlacement(const std::string& placement) = 0;  // one of Placements

protected:
    ~PlacementIntegrator() = default;
};

}
