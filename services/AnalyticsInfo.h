#pragma once
#include "engine/base/Object.h"
#include "engine/base/Reflect.h"
#include "framework/core/Names.h"

// The record that goes with each event: what the game was like at that moment. Others read it by its names,
// which therefore stay as they are. What is not filled is written as null.
namespace Bramblewick {

using OptionalText = std::optional<std::string>;
using OptionalInt = std::optional<std::int32_t>;
template <class T> using Counts = std::map<std::string, T>;

struct AnalyticsLocationInfo {
    std::int32_t world = 0;
    std::int32_t level = 0;
    OptionalText level_version;  // a digest of the level's authored text
    std::int32_t level_snowadventure = 0;
    OptionalText type;  // "Farm" or "AdventureEvent"
    OptionalText animal;
    OptionalInt design, designWithBoosters;  // how hard the level is meant to be
    OptionalInt attempts;                    // lost in a row
    REFLECT(world, level, level_version, level_snowadventure, type, animal, design, designWithBoosters, attempts)
};

struct AnalyticsUserStatsInfo {
    std::int32_t max_game_level = 0, max_snowadventure_level = 0, total_world = 0;
    REFLECT(max_game_level, max_snowadventure_level, total_world)
};

struct AnalyticsFTUEInfo {
    std::int32_t seconds = 0, order = 0, block_order = 0;
    REFLECT(seconds, order, block_order)
};

struct AnalyticsFlagsInfo {
    bool unlimitedlives = false, extralives = false;
    REFLECT(unlimitedlives, extralives)
};

struct AnalyticsDownloadInfo {
    OptionalText name;
    OptionalInt seconds;
    REFLECT(name, seconds)
};

struct AnalyticsFarmInfo {
    OptionalText type, name;
    std::int32_t expLevel = 0;
    OptionalText context;
    OptionalInt level;
    REFLECT(type, name, expLevel, context, level)
};

struct AnalyticsTransactionInfo {
    OptionalText bundle;  // the store's product id
    bool is_iap = false;
    REFLECT(bundle, is_iap)
};

struct AnalyticsPremium {
    OptionalInt coins = {}, diamonds = {};
    OptionalText transactionId = {};
    REFLECT(coins, diamonds, transactionId)
};

struct AnalyticsItem {
    OptionalText name;
    std::int32_t count = 0;
    REFLECT(name, count)
};

struct AnalyticsEconomy {
    std::optional<AnalyticsPremium> premium;
    std::optional<Counts<std::int32_t>> soft, powerup;
    std::optional<AnalyticsItem> collect_after_iap;
    OptionalInt lives;
    REFLECT(premium, soft, powerup, collect_after_iap, lives)
};

struct AnalyticsABTestInfo {
    OptionalText ftue_optimization;
    REFLECT(ftue_optimization)
};

struct AnalyticsMatch3ProgressInfo {
    OptionalInt shuffle_counter;
    REFLECT(shuffle_counter)
};

struct AnalyticsEventInfo {
    OptionalText start, end;
    REFLECT(start, end)
};

struct AnalyticsInfo {
    std::optional<AnalyticsLocationInfo> location;
    std::optional<AnalyticsUserStatsInfo> userstats;
    std::optional<AnalyticsFTUEInfo> ftue;
    std::optional<AnalyticsFlagsInfo> flags;
    std::optional<AnalyticsDownloadInfo> download;
    std::optional<AnalyticsFarmInfo> farm;
    std::optional<AnalyticsTransactionInfo> transaction;
    OptionalText network_reachability, device_generation, system_version;
    std::optional<AnalyticsEconomy> balances, spend, collect, reward;
    std::optional<AnalyticsABTestInfo> abtest;
    std::optional<Counts<float>> closeness;
    std::optional<Counts<std::int32_t>> usedBoosters;
    std::optional<AnalyticsMatch3ProgressInfo> match3;
    std::optional<Counts<AnalyticsEventInfo>> events;
    OptionalText server_version, content_version;
    REFLECT(location, userstats, ftue, flags, download, farm, transaction, network_reachability, device_generation,
        system_version, balances, spend, collect, reward, abtest, closeness, usedBoosters, match3, events,
        server_version, content_version)
};

// Where rooms enter what they know, in OnInjected:
//     sources->AddSource(this, [this](AnalyticsInfo& info) {
//         if (info.location) info.location->level = ProceedLevel();
//     });
// The parts that an event calls for are there, and empty; a source fills its members of them and adds none.
class AnalyticsSources {
public:
    virtual void AddSource(const Object* owner, std::function<void(AnalyticsInfo& info)> fill) = 0;

protected:
    ~AnalyticsSources() = default;
};

}
