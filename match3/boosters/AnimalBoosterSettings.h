#pragma once
#include "engine/assets/Sprite.h"
#include "engine/base/Math.h"
#include "framework/core/BaseSettingsAsset.h"
#include "kinds/AnimalArchetype.h"
#include "kinds/BoosterType.h"

namespace Bramblewick::Match3 {

using Farm::Info::AnimalArchetype;

struct AnimalBoosterIcon {
    BoosterType boosterType{};
    Engine::SpriteRef icon, boosterIcon, overlay;  // the animal, what it does, what covers it while it rests
    REFLECT(boosterType, icon, boosterIcon, overlay)
};

// How the window that announces an animal's booster shows it.
struct AnimalBoosterUnlockViewData {
    AnimalArchetype Archetype{};
    Engine::Vec2 Position{0}, Size{0};  // of the animal's picture
    Engine::SpriteRef AnimalIcon, AbilityIcon;
    std::string DescriptionKey, AbilityNameKey;
    REFLECT(Archetype, Position, Size, AnimalIcon, AbilityIcon, DescriptionKey, AbilityNameKey)
    bool IsDefault() const { return Archetype == AnimalArchetype::None; }
};

class AnimalBoosterSettings : public BaseSettingsAsset {  // assets/resources/GameDesign/AnimalBoosterSettings.json
public:
    std::int32_t cooldownHours = 0;          // an animal's rest
    std::int32_t cooldownDecreaseHours = 0;  // off it for each further grown animal of the kind
    // Diamonds to end the whole rest at once; the price falls with it, in steps.
    std::int32_t cooldownResetCost = 0, cooldownResetStepCost = 0, cooldownResetMinCost = 0;
    std::vector<AnimalBoosterIcon> icons;
    std::vector<AnimalArchetype> AnimalOrder;  // in the window of choice
    std::string UnlockWindowKey;
    std::int32_t UnlockViewEventPriority = 0;  // in the farm's queue
    std::vector<AnimalBoosterUnlockViewData> UnlockViewData;
    REFLECT(cooldownHours, cooldownDecreaseHours, cooldownResetCost, cooldownResetStepCost, cooldownResetMinCost, icons,
        AnimalOrder, UnlockWindowKey, UnlockViewEventPriority, UnlockViewData)

    const AnimalBoosterIcon& IconsOf(BoosterType type) const;  // without pictures when the list lacks it
    void Validate() const;                                     // throws CheckingException
};

}
