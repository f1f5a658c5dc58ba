#pragma once
#include "engine/assets/Sprite.h"
#include "framework/core/BaseSettingsAsset.h"
#include "match3/model/Goals.h"

namespace Bramblewick::Match3 {
class Field;
struct StageSettings;
}

// Pictures of goals and of what is collected for them: assets/resources/View/NAME.json.
namespace Bramblewick::Match3::View {

using Engine::SpriteRef;

class GoalSettings : public BaseSettingsAsset {
public:
    struct MovesSprite {
        ChipType type{};
        SpriteRef sprite;
        REFLECT(type, sprite)
    };
    std::vector<MovesSprite> movesSprites;
    REFLECT(movesSprites)
    const SpriteRef& GetMovesSprite(ChipType type) const;  // throws InvalidOperationException when it isn't listed
};

struct SpriteTuple {
    SpriteRef main, ui;  // on the field, in the HUD
    REFLECT(main, ui)
    explicit operator bool() const { return main && ui; }
};

// Each list may name a key twice: the last one counts. What is missing gives none, and an error that names it.
class ExtraGoalSettings : public BaseSettingsAsset {
public:
    struct ChipGoalData {
        ChipType key{};
        SpriteRef value;
        REFLECT(key, value)
    };
    struct ResourceGoalData {
        Match3::Resource key{};
        SpriteTuple value;
        REFLECT(key, value)
    };
    struct BlockerGoalData {
        BlockerType key{};
        SpriteRef value;
        std::vector<SpriteRef> looks;  // by the layers that it has on the board; none: always the value
        REFLECT(key, value, looks)
    };
    SpriteRef baseBack, hiddenBack;
    std::vector<ChipGoalData> chipGoals;
    std::vector<ResourceGoalData> dropItemGoals, hiddenObjectGoals;
    std::vector<BlockerGoalData> blockerGoals;
    REFLECT(baseBack, hiddenBack, chipGoals, dropItemGoals, hiddenObjectGoals, blockerGoals)

    const SpriteRef& GetGoalBackgroundSprite(bool isHiddenObject) const {
        return isHiddenObject ? hiddenBack : baseBack;
    }
    SpriteRef GetChipGoalSprite(ChipType type) const;
    SpriteTuple GetDropItemSprites(Match3::Resource resource) const;
    SpriteTuple GetHiddenObjectSprite(Match3::Resource resource) const;
    SpriteRef GetBlockerSprite(BlockerType type, int layers = 0) const;
    // Of any kind, for the HUD; a blocker looks as most of its kind do on the field.
    SpriteRef GetGoalIcon(const GoalItem& goal, const Field* field) const;
    SpriteRef GetGoalIcon(const GoalItem& goal, const StageSettings& stage) const;  // as the level begins

private:
    SpriteRef GetGoalIcon(const GoalItem& goal, int layers) const;
};

// Teleports are drawn for Down; their views turn them.
class TeleportViewSettings {
public:
    virtual const SpriteRef& GetEntranceSprite(Direction direction) const = 0;
    virtual const SpriteRef& GetExitSprite(Direction direction) const = 0;

protected:
    ~TeleportViewSettings() = default;
};
class TeleportSettingsImplementation : public BaseSettingsAsset, public TeleportViewSettings {
public:
    struct Entry {
        Bramblewick::Direction direction{};
        SpriteRef sprite;
        REFLECT(direction, sprite)
    };
    std::vector<Entry> entrance, exit;
    REFLECT(entrance, exit)
    const SpriteRef& GetEntranceSprite(Direction) const override { return Down(entrance); }
    const SpriteRef& GetExitSprite(Direction) const override { return Down(exit); }

private:
    static const SpriteRef& Down(const std::vector<Entry>& entries);  // throws InvalidOperationException without one
};

}
