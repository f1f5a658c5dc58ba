/*
 * Holds the list that pairs boosters with their pictures and finds a picture by type. Unlike
 * AnimalBoosterSettings::IconsOf, the lookup treats a missing entry as an error.
 */
#pragma once
#include "engine/assets/Sprite.h"
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/Check.h"
#include "kinds/BoosterType.h"
#include <algorithm>

namespace Bramblewick::Match3 {

class BoosterGraphicSettings : public BaseSettingsAsset {  // assets/resources/View/BoosterGraphicSettings.json
public:
    struct Booster {
        BoosterType type{};
        Engine::SpriteRef sprite;
        REFLECT(type, sprite)
    };
    std::vector<Booster> boosters;
    REFLECT(boosters)

    const Engine::SpriteRef& GetBoosterSprite(BoosterType type) const {
        auto found = std::ranges::find(boosters, type, &Booster::type);
        // Must come before found is dereferenced, and names the booster that the list lacks.
        Check::True(found != boosters.end(), "There is no picture of the booster " + Engine::ToText(type));
        return found->sprite;
    }
};

}
