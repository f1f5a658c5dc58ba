#pragma once
#include "engine/assets/Sprite.h"
#include "farm/world/NarrativeEvent.h"
#include "framework/core/BaseSettingsAsset.h"

namespace Bramblewick::Narrative {

enum class ScreenSide { Left, Right };
ENUM(ScreenSide, Left, Right)

struct CharacterPhrase {
    Engine::SpriteRef emotion;      // the speaker
    Engine::SpriteRef backEmotion;  // the one on the other side, who listens; none: nobody
    ScreenSide screenSide{};
    std::string name;  // text key of the speaker's name
    Engine::SpriteRef
        icon;  // a thing that is shown with it; its texts are phraseKey + "item_title", + "item_description"
    std::string phraseKey;
    REFLECT(emotion, backEmotion, screenSide, name, icon, phraseKey)
};

struct AnimalBlockData {
    AnimalAction action{};
    Farm::Info::AnimalType animal{};
    REFLECT(action, animal)
    bool operator==(const AnimalBlockData&) const = default;
};

struct BuildingBlockData {
    BuildingAction action{};
    Farm::Info::BuildingType building{};
    std::int32_t level = 0;
    REFLECT(action, building, level)
};

// A dialogue. It has a trigger of a kind exactly when that list has one element.
struct NarrativeBlock {
    std::vector<AnimalBlockData> animalTrigger;
    std::vector<BuildingBlockData> buildingTrigger;
    std::optional<std::vector<CharacterPhrase>> phrases;
    REFLECT(animalTrigger, buildingTrigger, phrases)
};

// assets/resources/NarrativeDialogueSettings.json
class NarrativeDialogueSettings : public BaseSettingsAsset {
public:
    bool disabled = false;
    std::vector<NarrativeBlock> blocks;
    REFLECT(disabled, blocks)

    bool IsActive() const { return !disabled; }
    // The first that fits; nullptr when there is none.
    const NarrativeBlock* GetBlock(AnimalAction action, Farm::Info::AnimalType animal) const;
    const NarrativeBlock* GetBlock(BuildingAction action, Farm::Info::BuildingType building, int level) const;
};

}  // namespace Bramblewick::Narrative
