#pragma once
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/BaseSettingsAsset.h"
#include "tutorial/CellsLight.h"

namespace Bramblewick::Tutorial {

// The shapes of light. Only Default and Circle have one of their own: lessons light cells by SetupCellsLight.
enum class FlashLightType {
    Default,
    Match3,
    Match4,
    Match4Ver,
    Match5,
    MatchSquare,
    MatchRoads,
    Circle,
    Match5TypeF,
    Match5TypeT
};
ENUM(FlashLightType, Default, Match3, Match4, Match4Ver, Match5, MatchSquare, MatchRoads, Circle, Match5TypeF,
    Match5TypeT)

// assets/resources/FlashlightSpritesSettings.json
class FlashlightSpritesSettings : public BaseSettingsAsset {
public:
    struct Entry {
        FlashLightType key{};
        Engine::SpriteRef sprite;
        float border = 0;  // dusk in the picture round its light, in canvas units
        REFLECT(key, sprite, border)
    };
    std::vector<Entry> entries;
    REFLECT(entries)
    const Entry* GetEntry(FlashLightType type) const;  // the first; nullptr when there is none
};

// The dusk of a lesson, with one bright place.
class TutorialBlackBlocker : public BaseBehaviour {
public:
    // The light's middle on the screen; its size in canvas units and its angle in degrees.
    void ChangeRect(Engine::Vec2 screenPosition, Engine::Vec2 size, float angle, FlashLightType type);
    void ShowCells(Engine::Vec2 screenPosition, Engine::Vec2 size, const std::vector<Match3::Point>& cells);
    COMPONENT(TutorialBlackBlocker, BaseBehaviour)
    REFLECT(centerImage)

private:
    Engine::Dependency<FlashlightSpritesSettings> settings{this};
    void Place(Engine::Vec2 screenPosition, Engine::Vec2 size, float angle);
    Engine::Link<CellsLight> centerImage{this};  // the rest of the dusk hangs on it
};

}
