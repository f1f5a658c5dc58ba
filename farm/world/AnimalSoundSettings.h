#pragma once
#include "farm/world/AnimatorStates.h"
#include "framework/core/BaseSettingsAsset.h"
#include "kinds/AnimalArchetype.h"
#include "kinds/AnimalType.h"
#include <map>
#include <memory>

namespace Bramblewick::Farm::Settings {

// What is heard of one kind of animal, by what it does.
struct FarmAnimalSoundConfig {
    struct Entry {
        Animals::AnimalAnimatorState state{};
        Info::AnimalType onlyType{};  // None: every one of the kind
        std::string soundKey;
        REFLECT(state, onlyType, soundKey)
    };
    std::vector<Entry> entries;
    REFLECT(entries)
    // What is written for that type alone goes before what all have; empty: it is silent.
    std::string GetAnimationAudioClipKey(Animals::AnimalAnimatorState state, Info::AnimalType type) const;
};

class FarmAnimalSoundSettings : public BaseSettingsAsset {
public:
    struct Entry {
        Info::AnimalArchetype type{};
        std::string resourcePath, assetBundle;
        REFLECT(type, resourcePath, assetBundle)
    };
    std::vector<Entry> entries;
    float MinDelay = 1, MaxDelay = 15;  // seconds for which a kind keeps silent after it was heard
    std::string CaressingCombKey = "farm_animal_combing", CaressingSpongeKey = "farm_animal_cleaning",
                PlayingActiveSound = "farm_animal_dancing";
    REFLECT(entries, MinDelay, MaxDelay, CaressingCombKey, CaressingSpongeKey, PlayingActiveSound)

    const FarmAnimalSoundConfig* GetConfig(Info::AnimalArchetype kind) const;  // nullptr with a warning: there is none

private:
    mutable std::map<Info::AnimalArchetype, std::unique_ptr<FarmAnimalSoundConfig>> loaded;
};

}
