#pragma once
#include "framework/core/BaseSettingsAsset.h"
#include "kinds/AnimalArchetype.h"
#include "kinds/AnimalType.h"

namespace Bramblewick::Farm {

namespace MapObjects::Animals {

enum class PhraseType : std::int32_t {  // when an animal says it
    Running = 1,
    Click_Out_Terrain,
    FirstLevelUpgrade,
    SecondLevelUpgrade,
    PlayerReturnedSameDay,
    PlayerReturnedNextDay,
    PlayerReturnedThreeDays,
    AwakeningByPlayer,
    Tap
};
ENUM(PhraseType, Running, Click_Out_Terrain, FirstLevelUpgrade, SecondLevelUpgrade, PlayerReturnedSameDay,
    PlayerReturnedNextDay, PlayerReturnedThreeDays, AwakeningByPlayer, Tap)

}

namespace Settings {

using MapObjects::Animals::PhraseType;

// Keys of the texts that animals say: "GameDesign/AnimalPhrases".
class AnimalPhrases : public BaseSettingsAsset {
public:
    struct ArcheTypeItem {
        Info::AnimalArchetype type{};  // the kinds that may say these
        std::vector<std::string> stringKeys;
        REFLECT(type, stringKeys)
    };
    using Items = std::vector<ArcheTypeItem>;
    Items RunningPhrases, ClickOutTerrainPhrases, FirstLevelUpgradePhrases, SecondLevelUpgradePhrases,
        PlayerReturnedSameDayPhrases, PlayerReturnedNextDayPhrases, PlayerReturnedThreeDaysPhrases, AwakeningByPlayer,
        Tap;
    REFLECT(RunningPhrases, ClickOutTerrainPhrases, FirstLevelUpgradePhrases, SecondLevelUpgradePhrases,
        PlayerReturnedSameDayPhrases, PlayerReturnedNextDayPhrases, PlayerReturnedThreeDaysPhrases, AwakeningByPlayer,
        Tap)

    // Where there is none, the answer says so itself, and is shown as it stands.
    std::string GetRandomPhrase(PhraseType phrase, Info::AnimalType animal) const;
    std::string GetRandomPhrase(PhraseType phrase, Info::AnimalArchetype kind) const;
    std::vector<std::string> GetPhraseList(PhraseType phrase, Info::AnimalType animal) const;
    std::vector<std::string> GetPhraseList(PhraseType phrase, Info::AnimalArchetype kind) const;
    const Items* GetPhrasesList(PhraseType phrase) const;  // nullptr: there is no such type
    static std::vector<std::string> FindPhrases(const Items& items, Info::AnimalArchetype kind);
};

}
}
