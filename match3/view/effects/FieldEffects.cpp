#include "match3/view/effects/FieldEffects.h"
#include "match3/view/effects/Explosions.h"

namespace Bramblewick::Match3::View {

template<class T> T& FieldEffects::Show(std::string_view key, Vec3 place, Color color, float angle, float scale) {
    return *view->Constructor().PlayEffect(key, place, color, angle, scale)->GetComponent<T>();
}

// Many explosions at once shake no more than the strongest of them.
void FieldEffects::Shake(float strength, float seconds) {
    double now = world().scheduler.Now();
    if (now < shakenUntil && strength <= shakeStrength) return;
    shakenUntil = now + seconds;
    shakeStrength = strength;
    view->Shaker().DoPositionShake({.Duration = seconds, .Strength = {strength, strength, 0}});
}

void FieldEffects::Line(Vec3 place, ChipType type, bool vertical, float seconds) {
    auto& line = Show<BonusSplash>(vertical ? "vertical" : "horizontal", place, {}, vertical ? 90.0f : 0.0f);
    line.Initialize(type, view->ChipLooks().GetBonusFxColor(type));
    line.Cast(seconds);
    Shake(0.03f, 0.25f);
}

void FieldEffects::Play(Animation& a) {
    if (a.step != 0) return;
    auto& s = a.shown;
    auto color = [&] { return view->ChipLooks().GetBonusFxColor(s.chip.type); };
    const float seconds = FieldView::Seconds(a);
    Vec3 at = view->Local(s.from);
    switch (s.act) {
        case Act::Horizontal: case Act::Vertical: Line(at, s.chip.type, s.act == Act::Vertical, seconds); break;
        case Act::AOEStage1Explosion:
            Show<Effect>("bombSplash", at, color());
            Shake(0.06f, 0.35f);
            break;
        case Act::AOEStage2Explosion: {
            bool large = s.chip.bonusType == ChipBonusType::AOEComboStage2;
            Show<Effect>("doubleBombSplash", at, color(), 0, large ? 1.5f : 1.0f);
            Shake(large ? 0.1f : 0.07f, 0.4f);
            break;
        }
        default: break;
    }
}

}
