#include "match3/view/effects/Explosions.h"

namespace Bramblewick::Match3::View {

std::string ColorName(ChipType type) {
    switch (type) {
        case ChipType::Red: case ChipType::Orange: case ChipType::Pink: case ChipType::Blue: case ChipType::Green: case ChipType::Purple: {
            auto name = Engine::ToText(type);
            name[0] = char(std::tolower(name[0]));
            return name;
        }
        default: return "plain";
    }
}

// ---- Lines ----

void BonusSplash::Initialize(ChipType type, Color color) {
    for (auto& head : heads) head->sprite = "fx/arrowhead_" + ColorName(type);
    for (auto& stripe : stripes) stripe->color = color.WithAlpha(stripe->color.a);
}

void BonusSplash::Cast(float seconds) {
    const float reach = speed * seconds;
    auto motion = Motion(seconds);
    for (auto& head : heads) {
        auto& o = *head->object().parent();     // with what follows it
        float side = o.localPosition().x < 0 ? -1.0f : 1.0f;
        motion.Insert(0, Tween::LocalMoveX(o, side * reach, seconds).Eased(Ease::Linear));
        motion.Insert(0, Tween::ScaleTo(head->object(), 1.25f, 0.07f).Eased(Ease::OutBack));
    }
    auto light = [&](SpriteRenderer& r) {
        auto& o = r.object();
        motion.Insert(0, Tween::To(&r, r.size, Vec2(2 * reach, r.size.y), seconds).Eased(Ease::Linear));
        motion.Insert(0, Tween::ScaleY(o, 1.15f, 0.08f).Eased(Ease::OutQuad));
        motion.Insert(seconds * 0.45f, Tween::ScaleY(o, 0, seconds * 0.55f).Eased(Ease::InQuad));
    };
    light(*beam);
    for (auto& stripe : stripes) light(*stripe);
}

}
