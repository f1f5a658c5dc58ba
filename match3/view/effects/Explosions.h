#pragma once
#include "match3/model/Chip.h"
#include "match3/view/effects/MovingEffect.h"

namespace Bramblewick::Match3::View {

// "Red" stands for fx/arrowhead_red; colourless chips are plain.
std::string ColorName(ChipType type);

// A line bonus: two arrowheads fly apart with the explosion's front, and draw a beam of light behind them.
class BonusSplash : public MovingEffect {
public:
    std::vector<Link<SpriteRenderer>> heads, stripes;           // pointing right and left; what shines in the bonus's colour
    Link<SpriteRenderer> beam{this};
    float speed = 15;                           // units a second: one cell in the time that the front takes
    void Initialize(ChipType type, Color color);
    void Cast(float seconds);
    COMPONENT(BonusSplash, MovingEffect)
    REFLECT(heads, stripes, beam, speed)
};

}
