#pragma once
#include "match3/view/FieldView.h"

namespace Bramblewick::Match3::View {

// Plays what belongs to no single chip or cell. Each effect gets all its lengths when its animation begins, then lives and
// returns to the pool by itself.
class FieldEffects : public BaseBehaviour, public EffectPictures {
public:
    void Play(Animation& animation) override;
    COMPONENT(FieldEffects, BaseBehaviour, EffectPictures)
private:
    template<class T> T& Show(std::string_view key, Vec3 place, Color color = {}, float angle = 0, float scale = 1);
    void Line(Vec3 place, ChipType type, bool vertical, float seconds);
    void Shake(float strength, float seconds);
    Parent<FieldView> view{this};
    std::vector<float> steps;                   // of the animation that begins
    double shakenUntil = 0;
    float shakeStrength = 0;
};

}
