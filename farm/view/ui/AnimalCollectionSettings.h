/*
 * Holds what is set up for the book: one asset for how the controller opens it, and one whose
 * items the window filters by farm, sorts and turns into rows.
 */
#pragma once
#include "engine/assets/Sprite.h"
#include "farm/world/Vocabulary.h"
#include "framework/core/BaseSettingsAsset.h"
#include "services/FeatureManager.h"

namespace Bramblewick::Farm::AnimalCollection {

class AnimalCollectionSettings : public BaseSettingsAsset {
public:
    std::string windowName;
    Feature checkFeature{};                // opens the book
    std::int32_t WindowEventPriority = 0;  // among what is shown at home
    REFLECT(windowName, checkFeature, WindowEventPriority)
};

// The book's rows: one for each kind of a farm.
class AnimalCollectionGdSettings : public BaseSettingsAsset {
public:
    struct AnimalIcon {
        Info::AnimalType type{};
        Engine::SpriteRef sprite;
        REFLECT(type, sprite)
    };
    // Each item belongs to one farm; a kind kept on two farms needs an item for each.
    struct Item {
        Info::AnimalArchetype animalType{};
        FarmId farmId{};
        std::string abilityNameKey, abilityDescKey;
        Engine::SpriteRef abilitySprite;
        // Their order here counts just among types that no wish names.
        std::vector<AnimalIcon> animalSprites;
        REFLECT(animalType, farmId, abilityNameKey, abilityDescKey, abilitySprite, animalSprites)
    };
    std::vector<Item> items;
    REFLECT(items)
};

}
