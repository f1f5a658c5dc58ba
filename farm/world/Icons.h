#pragma once
#include "engine/assets/Sprite.h"
#include "framework/core/BaseSettingsAsset.h"
#include "kinds/AnimalArchetype.h"
#include "kinds/Resource.h"

namespace Bramblewick {

// Pictures of the farm's goods: "Wishes/ResourceIcons".
class ResourceIcons : public BaseSettingsAsset {
public:
    struct Item {
        Wishes::Resource resource{};
        Engine::SpriteRef icon;
        REFLECT(resource, icon)
    };
    std::vector<Item> icons;
    REFLECT(icons)
    const Item* FindItem(Wishes::Resource resource) const;         // nullptr with a warning
    Engine::SpriteRef GetSprite(Wishes::Resource resource) const;  // throws CheckingException when there is none
};

// Pictures of what animals wear: "Graphics/AccessoryIcons".
class AccessoryIcons : public BaseSettingsAsset {
public:
    struct AccessoryItem {
        std::string key;
        Engine::SpriteRef icon;
        REFLECT(key, icon)
    };
    struct AnimalItem {
        Farm::Info::AnimalArchetype type{};
        std::vector<AccessoryItem> items;
        REFLECT(type, items)
    };
    std::vector<AnimalItem> animals;
    REFLECT(animals)
    // Empty when there is none.
    Engine::SpriteRef GetAccessorySprite(Farm::Info::AnimalArchetype archetype, std::string_view accessoryKey) const;
};

}
