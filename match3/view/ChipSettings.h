#pragma once
#include "engine/assets/Sprite.h"
#include "framework/core/BaseSettingsAsset.h"
#include "match3/model/Chip.h"

// How every kind of chip looks: assets/resources/View/ChipSettings.json. Of several entries for the same thing the
// first holds.
namespace Bramblewick::Match3::View {

struct ChipSprites {
    SpriteRef main, accessory;  // the accessory lies over the main one; perhaps none
    REFLECT(main, accessory)
};
struct SeekerSprites {
    SpriteRef body, leftWing, rightWing;
    REFLECT(body, leftWing, rightWing)
};

struct SpritePair {
    ChipBonusType bonusType = ChipBonusType::None;
    ChipSprites sprites;
    std::vector<std::string> chipInterior;  // templates that are drawn inside the chip
    REFLECT(bonusType, sprites, chipInterior)
};
struct SeekerPair {
    ChipBonusType bonusType = ChipBonusType::None;
    SeekerSprites sprites;
    REFLECT(bonusType, sprites)
};

struct ChipGraphics {
    ChipType type = ChipType::None;
    Color dismissFxColor, bonusFxColor;
    std::vector<SeekerPair> seekers;
    std::vector<SpritePair> sprites;
    REFLECT(type, dismissFxColor, bonusFxColor, seekers, sprites)
};

class ChipSettings : public BaseSettingsAsset {
public:
    struct BarrierTemplate {
        BarrierType type{};
        std::string sceneObject;
        REFLECT(type, sceneObject)
        RENAMED(sceneObject, "template")
    };
    struct ColorBottleData {
        ChipType chipType{};
        Color color;
        REFLECT(chipType, color)
    };
    struct ChipTemplateData {
        ChipType ChipType{};
        std::string TemplatePoolKey;
        REFLECT(ChipType, TemplatePoolKey)
    };
    struct MockChipSprites {
        std::string Key;
        ChipSprites Sprites;
        REFLECT(Key, Sprites)
    };

    std::vector<ChipGraphics> chips;
    std::vector<BarrierTemplate> barrierTemplate;
    std::vector<ColorBottleData> colorBottleData;
    std::vector<ChipTemplateData> TemplateData;
    std::string DefaultChipTemplatePoolKey;
    std::vector<MockChipSprites> MockedSprites;
    REFLECT(chips, barrierTemplate, colorBottleData, TemplateData, DefaultChipTemplatePoolKey, MockedSprites)

    // These throw when the settings lack the chip or its bonus.
    const ChipGraphics& GetChip(ChipType type) const;
    const ChipSprites& GetSprites(ChipType type, ChipBonusType bonusType) const;
    const SeekerSprites& GetSeekerSprites(BaseChip chip) const;
    Color GetDismissFxColor(ChipType type) const { return GetChip(type).dismissFxColor; }
    Color GetBonusFxColor(ChipType type) const { return GetChip(type).bonusFxColor; }
    const std::vector<std::string>& GetInteriorTemplates(BaseChip chip) const;

    const std::string* GetBarrierTemplate(BarrierType type) const;     // nullptr: none
    Color GetColorBottleColor(ChipType type) const;                    // clear when not listed
    const std::string& GetChipTypeTemplateKey(ChipType type) const;    // else the default one
    const ChipSprites* TryGetMockSprites(std::string_view key) const;  // nullptr: none
private:
    const SpritePair& GetPair(const ChipGraphics& chip, ChipBonusType bonusType) const;
};

}
