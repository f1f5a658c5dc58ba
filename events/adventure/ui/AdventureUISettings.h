#pragma once
#include "engine/assets/Sprite.h"
#include "events/adventure/AdventureSettings.h"

namespace Bramblewick::Events {

// What the adventure's windows say and show in each of its skins: GameDesign/AdventureUISettings.json. What is left
// empty stays as the window's template has it.
class AdventureUISettings : public BaseSettingsAsset {
public:
    struct UISetting {
        AdventureEventId skin{};
        std::string TitleId;
        Engine::SpriteRef startSprite, finishSprite;
        std::string startTextId1, startTextId2, finishTextId1, finishTextId2;
        REFLECT(skin, TitleId, startSprite, finishSprite, startTextId1, startTextId2, finishTextId1, finishTextId2)
    };
    std::vector<UISetting> settings;
    REFLECT(settings)

    const UISetting* GetSkinSettings(std::string_view skinName) const;  // nullptr: there are none
};

}
