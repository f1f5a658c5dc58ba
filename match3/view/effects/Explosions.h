#pragma once
#include "match3/view/ChipSettings.h"
#include "match3/view/effects/MovingEffect.h"
#include <span>

namespace Bramblewick::Match3::View {

using StepTimes = std::span<const float>;  // the lengths of an animation's steps, in seconds

// "red" as in fx/arrowhead_red; colourless chips are "plain".
std::string ColorName(ChipType type);

// A line bonus: two arrowheads fly apart with the explosion's front, and draw a beam of light behind them.
class BonusSplash : public MovingEffect {
public:
    std::vector<Link<SpriteRenderer>> heads, stripes;  // pointing right and left; what shines in the bonus's colour
    Link<SpriteRenderer> beam{this};
    float speed = 15;  // units a second: one cell in the time that the front takes
    void Initialize(ChipType type, Color color);
    void Cast(float seconds);
    COMPONENT(BonusSplash, MovingEffect)
    REFLECT(heads, stripes, beam, speed)
};

// Two chips slide into each other and stay so, glowing, until what they become goes off.
class Combination : public MovingEffect {
public:
    Link<SpriteRenderer> firstSprite{this}, firstAddSprite{this}, secondSprite{this}, secondAddSprite{this};
    Link<SceneObject> glow{this};
    void InitChips(const ChipSprites& one, const ChipSprites& two);
    void PlaceChips(Vec3 one, Vec3 two);  // relative to where they meet
    // A colour bomb, turning behind the other chip.
    void Wheel(bool first) { wheel = first ? firstSprite.get() : secondSprite.get(); }
    // They stand, slide together, glow, and stay for `after`.
    void Combine(StepTimes steps, float after);
    COMPONENT(Combination, MovingEffect)
    REFLECT(firstSprite, firstAddSprite, secondSprite, secondAddSprite, glow)
private:
    SpriteRenderer* wheel = nullptr;
};

// An area bomb that shoots a broad beam across, then one down.
class CombinationAoeAndLine : public MovingEffect {
public:
    Link<SpriteRenderer> bomb{this};
    void Initialize(const ChipSprites& sprites) { bomb->sprite = sprites.main; }
    void Play(StepTimes steps, std::function<void(bool vertical)> shoot);
    COMPONENT(CombinationAoeAndLine, MovingEffect)
    REFLECT(bomb)
};

// Two colour bombs whirl together, gather light, and burst over the whole field.
class CombinationColorBombAndColorBomb : public MovingEffect {
public:
    Link<SpriteRenderer> firstSprite{this}, secondSprite{this};
    Link<SceneObject> charge{this}, burst{this};
    void PlaceSprites(Vec3 one, Vec3 two);
    void Combine(StepTimes steps, std::function<void()> burst);
    COMPONENT(CombinationColorBombAndColorBomb, MovingEffect)
    REFLECT(firstSprite, secondSprite, charge, burst)
};

// A curved, glowing band from its object's place downwards.
class LightBand : public Renderer {
public:
    float length = 0;
    float width = 0.3f, bend = 0.12f;  // to the side, in shares of its length
    Color color;
    void Draw(Painter& painter) override;
    COMPONENT(LightBand, Renderer)
    REFLECT(length, width, bend, color)
};

// The colour bomb's arm: reaches for a chip, holds it, and comes back. It takes the chip's colour.
class ColorBombTentacle : public MovingEffect {
public:
    Link<LightBand> arm{this};
    Link<SceneObject> tip{this};
    void Reach(Vec3 target, Color color, StepTimes steps);
    static float AngleTo(Vec3 offset);  // in degrees; 0 is down
    COMPONENT(ColorBombTentacle, MovingEffect)
    REFLECT(arm, tip)
};

// Goes on for as long as it is told, then fades.
class ColorBombSplashObject : public MovingEffect {
public:
    void Play(float seconds);
    COMPONENT(ColorBombSplashObject, MovingEffect)
};

}
