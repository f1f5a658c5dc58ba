/*
 * Animates the explosions of lines, pairs and colour bombs. A play method adds up the step lengths
 * it is given into moments, lays tweens at those moments on one Motion, and uses a separate
 * Sequence for what happens at a point in time, such as switching a glow on or firing a shot.
 * Sprites, places and colours have to be set before that call, since some tweens are worked out
 * from where things stand then. The step lengths are a view of the caller's memory, so they are
 * read during the call and never kept for the callbacks.
 */
#include "match3/view/effects/Explosions.h"

namespace Bramblewick::Match3::View {

// The name is the enum's own text with a small first letter, so Red gives "red". It becomes part
// of a sprite's path, so a new colour needs both a case here and a picture.
std::string ColorName(ChipType type) {
    switch (type) {
    case ChipType::Red:
    case ChipType::Orange:
    case ChipType::Pink:
    case ChipType::Blue:
    case ChipType::Green:
    case ChipType::Purple: {
        auto name = Engine::ToText(type);
        name[0] = char(std::tolower(name[0]));
        return name;
    }
    default: return "plain";
    }
}

// ---- Lines ----

void BonusSplash::Initialize(ChipType type, Color color) {
    for (auto& head : heads)
        head->sprite = "fx/arrowhead_" + ColorName(type);
    // The stripe keeps its own alpha and takes just the hue, so its transparency stays as it was
    // set up.
    for (auto& stripe : stripes)
        stripe->color = color.WithAlpha(stripe->color.a);
}

// The heads and the beam cover the same distance in the same time, both linearly, so the light
// ends where the heads are. With a speed of 15 and 0.4 seconds the reach is 6 units and the beam
// grows to 12.
void BonusSplash::Cast(float seconds) {
    const float reach = speed * seconds;
    auto motion = Motion(seconds);
    for (auto& head : heads) {
        auto& o = *head->object().parent();  // with what follows it
        float side = o.localPosition().x < 0 ? -1.0f : 1.0f;
        motion.Insert(0, Tween::LocalMoveX(o, side * reach, seconds).Eased(Ease::Linear));
        motion.Insert(0, Tween::ScaleTo(head->object(), 1.25f, 0.07f).Eased(Ease::OutBack));
    }
    // The light swells for 0.08 seconds and closes during the last 55 percent of the time: for 0.4
    // seconds that is from 0.18 to the end.
    auto light = [&](SpriteRenderer& r) {
        auto& o = r.object();
        motion.Insert(0, Tween::To(&r, r.size, Vec2(2 * reach, r.size.y), seconds).Eased(Ease::Linear));
        motion.Insert(0, Tween::ScaleY(o, 1.15f, 0.08f).Eased(Ease::OutQuad));
        motion.Insert(seconds * 0.45f, Tween::ScaleY(o, 0, seconds * 0.55f).Eased(Ease::InQuad));
    };
    light(*beam);
    for (auto& stripe : stripes)
        light(*stripe);
}

// ---- Pairs ----

void Combination::InitChips(const ChipSprites& one, const ChipSprites& two) {
    // The accessory's object is switched both ways, because a reused one may still be on or off
    // from the chip before.
    auto show = [](SpriteRenderer& main, SpriteRenderer& added, const ChipSprites& sprites) {
        main.sprite = sprites.main;
        added.sprite = sprites.accessory;
        added.object().SetActive(bool(sprites.accessory));
    };
    show(*firstSprite, *firstAddSprite, one);
    show(*secondSprite, *secondAddSprite, two);
}

void Combination::PlaceChips(Vec3 one, Vec3 two) {
    firstSprite->object().SetLocalPosition(one);
    secondSprite->object().SetLocalPosition(two);
}

// Needs three steps. With steps of 0.1, 0.2 and 0.1 and an after of 0.3, the chips meet at 0.3 and
// the motion ends at 0.7.
void Combination::Combine(StepTimes steps, float after) {
    const float meet = steps[0] + steps[1], end = meet + steps[2] + after;
    auto motion = Motion(end);
    for (auto* sprite : {firstSprite.get(), secondSprite.get()}) {
        auto& o = sprite->object();
        motion.Insert(0, Tween::ScaleTo(o, 1.15f, steps[0]));
        motion.Insert(steps[0], Tween::LocalMove(o, Vec3(0), steps[1]).Eased(Ease::InBack));
        // Without a colour bomb both chips end at 1.2. With one, the wheel grows to 1.9 and the
        // other chip shrinks to 0.9, so that the wheel shows around it.
        const float size = !wheel ? 1.2f : sprite == wheel ? 1.9f : 0.9f;
        motion.Insert(meet, Tween::ScaleTo(o, size * 1.12f, steps[2] * 0.4f).Eased(Ease::OutBack));
        motion.Insert(meet + steps[2] * 0.4f, Tween::ScaleTo(o, size, steps[2] * 0.6f));
        if (after > 0.1f)
            motion.Insert(meet + steps[2], Tween::PunchScale(o, Vec3(0.12f), after, int(after * 8) + 1, 1));
    }
    Tween::Sequence(this).Interval(meet).Call(this, [this] { glow->SetActive(true); });
    // The wheel is cleared here, after the loop has read it, so the next pair made with this
    // object does not inherit it. Turning by 300 * end degrees within end seconds keeps the speed
    // the same for any length.
    if (auto* turning = std::exchange(wheel, nullptr)) {
        turning->order = firstSprite->order - 1;
        motion.Insert(0, Tween::RotateBy(turning->object(), {0, 0, -300 * end}, end).Eased(Ease::Linear));
    }
}

// Needs five steps: the first shot falls at the end of T[0], the second after the next three, and
// T[4] is left for shrinking away. The bomb is pressed wide for the shot across and tall for the
// shot down.
void CombinationAoeAndLine::Play(StepTimes T, std::function<void(bool)> shoot) {
    auto& o = bomb->object();
    const float first = T[0], second = first + T[1] + T[2] + T[3], end = second + T[4];
    auto motion = Motion(end);
    auto swell = [&](float from, float at, Vec3 flat) {  // gathers itself, then is flattened by the shot
        motion.Insert(from, Tween::ScaleTo(o, 1.9f, at - from).Eased(Ease::OutBack));
        motion.Insert(at, Tween::ScaleTo(o, flat, 0.05f));
        motion.Insert(at + 0.05f, Tween::ScaleTo(o, 1.5f, 0.15f).Eased(Ease::OutBack));
    };
    swell(0, first, {2.3f, 1.1f, 1});
    swell(second - T[3], second, {1.1f, 2.3f, 1});
    motion.Insert(second + T[4] * 0.4f, Tween::ScaleTo(o, 0, T[4] * 0.6f).Eased(Ease::InBack));
    Tween::Sequence(this)
        .Interval(first)
        .Call(this, [shoot] { shoot(false); })
        .Interval(second - first)
        .Call(this, [shoot] { shoot(true); });
}

void CombinationColorBombAndColorBomb::PlaceSprites(Vec3 one, Vec3 two) {
    firstSprite->object().SetLocalPosition(one);
    secondSprite->object().SetLocalPosition(two);
}

// Needs three steps. The sprites move inwards while their parent turns one and a half times, which
// makes a spiral of two straight moves. The first move goes to a quarter of the present distance,
// so PlaceSprites must come first.
void CombinationColorBombAndColorBomb::Combine(StepTimes T, std::function<void()> onBurst) {
    const float burstAt = T[0] + T[1], end = burstAt + T[2];
    auto motion = Motion(end);
    auto& whirl = *firstSprite->object().parent();
    motion.Insert(0, Tween::RotateBy(whirl, {0, 0, -540}, burstAt).Eased(Ease::InQuad));
    for (auto* sprite : {firstSprite.get(), secondSprite.get()}) {
        auto& o = sprite->object();
        motion.Insert(0, Tween::ScaleTo(o, 1.3f, T[0]));
        motion.Insert(0, Tween::LocalMove(o, o.localPosition() * 0.25f, T[0]).Eased(Ease::InOutQuad));
        motion.Insert(T[0], Tween::LocalMove(o, Vec3(0), T[1]).Eased(Ease::InQuad));
        motion.Insert(T[0], Tween::ScaleTo(o, 2.0f, T[1]).Eased(Ease::InBack));
        motion.Insert(burstAt, Tween::ScaleTo(o, 0, 0.08f));
    }
    Tween::Sequence(this)
        .Interval(T[0])
        .Call(this, [this] { charge->SetActive(true); })
        .Interval(T[1])
        .Call(this, [this, onBurst] {
            charge->SetActive(false);
            burst->SetActive(true);
            onBurst();
        });
}

// ---- The colour bomb ----

void LightBand::Draw(Painter& painter) {
    if (length < 0.02f)
        return;
    constexpr int parts = 12;
    Engine::MeshVertex vertices[2][(parts + 1) * 3];
    std::uint16_t triangles[parts * 12];
    const float time = float(painter.Time());
    for (int i = 0; i <= parts; ++i) {
        // arc is 0 at both ends and 1 in the middle, so bend and ripple leave the ends in place.
        // With a length of 3 and a bend of 0.12 the middle stands out by 0.36.
        float t = float(i) / parts, arc = std::sin(t * 3.1416f);
        Vec3 middle{arc * length * bend + std::sin(t * 9 - time * 22) * 0.035f * arc, -length * t, 0};
        float half = width * (0.55f + 0.45f * t) * 0.5f;
        const Color shine = color, core{1, 1, 1, color.a};
        for (int side = -1; side <= 1; ++side) {  // clear at its edges
            auto at = std::size_t(i * 3 + side + 1);
            // There are two layers of three vertices a row: the colour at full width and a white
            // core at 42 percent of it.
            vertices[0][at] = {middle + Vec3(half * float(side), 0, 0), {}, shine.WithAlpha(side ? 0 : shine.a)};
            vertices[1][at] = {middle + Vec3(half * 0.42f * float(side), 0, 0), {}, core.WithAlpha(side ? 0 : core.a)};
        }
        if (i == parts)
            break;
        int n = 0;
        // Corners 0 to 2 are this row's and 3 to 5 the next one's, which makes four triangles a
        // part. The last row has no next, hence the break above.
        for (int corner : {0, 1, 3, 3, 1, 4, 1, 2, 4, 4, 2, 5})
            triangles[i * 12 + n++] = std::uint16_t(i * 3 + corner);
    }
    for (auto& band : vertices)
        painter.Mesh(nullptr, band, std::size(band), triangles, std::size(triangles),
            MakePaint(Color{}, Engine::BlendMode::Normal));
}

// Without the check for length, an offset of zero would reach atan2 as (0, -0) and come out as 180
// degrees.
float ColorBombTentacle::AngleTo(Vec3 offset) {
    return glm::length(Vec2(offset)) > 1e-5f ? glm::degrees(std::atan2(offset.x, -offset.y)) : 0;
}

// Needs five steps: wait, two for reaching out, hold, come back. With 0.1 each, the arm appears at
// 0.1, is stretched at 0.3, turns back at 0.4 and is gone at 0.5. The target is in the same space
// as the object's local position.
void ColorBombTentacle::Reach(Vec3 target, Color color, StepTimes T) {
    Vec3 offset = target - object().localPosition();
    const float length = glm::length(Vec2(offset)), there = T[1] + T[2], back = T[0] + there + T[3];
    object().SetLocalAngles({0, 0, AngleTo(offset)});
    arm->color = color;
    arm->length = 0;
    // Turning the object to the left also turns its sideways direction downwards, so the sign
    // changes with the side. std::abs keeps a reused arm from flipping back.
    arm->bend = std::abs(arm->bend) * (offset.x < 0 ? -1.0f : 1.0f);  // always upwards
    auto motion = Motion(back + T[4]);
    // The band's length and the tip share time and easing, or the tip would come off the band's
    // end.
    auto reach = [&](float at, float to, float seconds, Ease ease) {
        motion.Insert(at, Tween::To(arm.get(), arm->length, to, seconds).Eased(ease));
        motion.Insert(at, Tween::LocalMoveY(*tip, -to, seconds).Eased(ease));
    };
    reach(T[0], length, there, Ease::OutQuad);
    reach(back, 0, T[4], Ease::InQuad);
    Tween::Sequence(this).Interval(T[0]).Call(this, [this] {
        arm->object().SetActive(true);
        tip->SetActive(true);
    });
}

void ColorBombSplashObject::Play(float seconds) {
    Last(seconds);
    Tween::Sequence(this).Interval(seconds).Call(this, [this] {
        for (auto* p : object().GetComponentsInChildren<ParticleSystem>())
            p->Stop(false);
    });
}

}
