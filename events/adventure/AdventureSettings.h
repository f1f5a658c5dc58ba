#pragma once
#include "framework/core/BaseSettingsAsset.h"
#include "services/Rewards.h"

namespace Bramblewick::Events {

enum class AdventureEventId : std::int32_t { SnowAdventure = 100, TropicalAdventure = 101 };  // the schedule's skins
ENUM(AdventureEventId, SnowAdventure, TropicalAdventure)

// What the adventure costs and gives: GameDesign/AdventureSettings.json. Built in, for it is also read when the event's
// own content has gone.
class AdventureSettings : public BaseSettingsAsset {
public:
    struct RewardList {
        std::vector<RewardItem> rewards;
        REFLECT(rewards)
    };
    struct EventSkin {
        AdventureEventId eventId{};
        std::string name;  // the template of its map
        REFLECT(eventId, name)
    };
    std::int32_t defaultMaxLives = 5;
    std::int32_t liveRestoreCooldown = 1800;  // seconds for one life
    std::int32_t liveRestorePrice = 100;      // diamonds for all of them
    std::vector<RewardList> rewardsForStages;
    std::vector<EventSkin> skinList;
    AdventureEventId defaultEventId = AdventureEventId::SnowAdventure;
    REFLECT(defaultMaxLives, liveRestoreCooldown, liveRestorePrice, rewardsForStages, skinList, defaultEventId)

    AdventureEventId FindSkin(std::string_view name) const;            // unknown ones: the default
    std::string GetEventSkinName(AdventureEventId eventId) const;      // empty: it has no map
    std::vector<RewardItem> GetRewardsForStage(int stageIndex) const;  // empty: it has none
};

// How long the way is: GameDesign/AdventureProgressSettings.json. Levels count from 1. The first of each stage is a
// checkpoint, and so is the one after the last.
class AdventureProgressSettings : public BaseSettingsAsset {
public:
    struct Stage {
        std::int32_t levelCount = 0;
        REFLECT(levelCount)
    };
    std::vector<Stage> stages;
    std::int32_t packCount = 1;  // sets of levels, a different one in each run
    REFLECT(stages, packCount)

    int MaxLevel() const;
    int GetNearestCheckPoint(int level) const;
    bool IsLevelCheckpoint(int level) const { return GetNearestCheckPoint(level) == level; }
    int GetStageIndex(int level) const;  // 0 also for levels in none
};

}
