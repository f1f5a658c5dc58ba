#pragma once
#include "engine/anim/Easing.h"
#include "engine/render/Renderer.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/Reference.h"
#include <map>

namespace Bramblewick::Match3::View {

// Which picture lies behind which level: assets/resources/View/Match3BackConfig.json
class Match3BackgroundSettings : public BaseSettingsAsset {
public:
    struct Entry {
        int level = 0;
        std::string imageKey;
        REFLECT(level, imageKey)
    };
    struct Match3BackConfig {
        std::string type;             // the farm's or event's skin; empty: of all that have none of their own
        std::string defaultImageKey;  // a sprite
        std::vector<Entry> entries;
        REFLECT(type, defaultImageKey, entries)
    };
    std::vector<Match3BackConfig> configList;
    std::vector<std::string> lakes;  // pictures with water below the board
    REFLECT(configList, lakes)
    std::string GetBackgroundInfo(std::string_view type, int level) const;  // empty: no picture
    bool HasLake(std::string_view type, int level) const;
};

// The level's place: covers the whole view, whatever its shape.
class BackgroundBehaviour : public BaseBehaviour {
public:
    void Initialize();
    COMPONENT(BackgroundBehaviour, BaseBehaviour)
protected:
    void OnAwake() override;

private:
    void Cover();
    Reference<Match3BackgroundSettings> backConfig{this};
    Self<SpriteRenderer> picture{this};
};

struct PositionShakeParams {
    float Duration = 0.4f;
    Vec3 Strength{0.08f, 0.08f, 0};  // units
    int Vibrato = 12;
    float Randomness = 60;
    Engine::Ease Ease = Engine::Ease::OutQuad;
    REFLECT(Duration, Strength, Vibrato, Randomness, Ease)
};

// On what shakes with the field.
class FieldShakeTarget : public BaseBehaviour {
public:
    COMPONENT(FieldShakeTarget, BaseBehaviour)
};

class FieldShakeController : public BaseBehaviour {
public:
    void DoPositionShake(const PositionShakeParams& params);
    COMPONENT(FieldShakeController, BaseBehaviour)
private:
    Children<FieldShakeTarget> targets{this};
};

}
