#pragma once
#include "farm/world/Wish.h"
#include "framework/core/BaseSettingsAsset.h"
#include <map>

namespace Bramblewick::Wishes {

enum class AdditionalDataType : std::int32_t { Int, Float, String };
ENUM(AdditionalDataType, Int, Float, String)

// How each wish of one kind of animal is played.
class AnimalWishSettings : public BaseSettingsAsset {
public:
    struct AdditionalData {
        std::string key;
        AdditionalDataType type{};
        float floatValue = 0;
        std::int32_t intValue = 0;
        std::string stringValue;
        REFLECT(key, type, floatValue, intValue, stringValue)

        int AsInt() const;  // towards 0; a text is 0
        float AsFloat() const;
        std::string AsString() const;
    };
    struct WishData {
        Wishes::Resource resource{};
        std::string sceneObject;  // path of the icon's template
        Farm::MapObjects::Animals::AnimalBehaviour animalBehaviour{};
        Wishes::InteractionType interactionType{};
        std::int32_t interactionNumber = 1;  // throws
        std::int32_t interactionLength = 5;  // seconds of rubbing
        std::vector<AdditionalData> additionalData;
        REFLECT(resource, sceneObject, animalBehaviour, interactionType, interactionNumber, interactionLength,
            additionalData)
        RENAMED(sceneObject, "template")

        const AdditionalData* GetAdditionalData(std::string_view key) const;  // nullptr: there is none
    };
    std::vector<WishData> wishes;
    REFLECT(wishes)
    const WishData* GetWishData(Resource resource) const;
};

class WishSettings : public BaseSettingsAsset {
public:
    struct Item {
        Farm::Info::AnimalType animalType{};
        std::string wishSettings;  // path of its AnimalWishSettings
        REFLECT(animalType, wishSettings)
    };
    std::vector<Item> wishSettings;
    REFLECT(wishSettings)

    // Of the first item of this kind; nullptr when that has no such wish.
    const AnimalWishSettings::WishData* GetResourceWish(Farm::Info::AnimalType type, Resource resource) const;

private:
    mutable std::map<std::string, std::shared_ptr<AnimalWishSettings>> loaded;
};

}
