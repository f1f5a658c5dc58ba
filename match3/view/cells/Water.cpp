#include "match3/view/cells/Water.h"

namespace Bramblewick::Match3::View {

static void DrawAt(Painter& painter, const Sprite& sprite, Vec2 place, float scale, Paint& paint, float alpha) {
    Vec2 size = sprite.Size() / sprite.pixelsPerUnit * scale;
    paint.color.a = alpha;
    painter.Image(sprite, {place.x - size.x / 2, place.y - size.y / 2, size.x, size.y}, paint);
}

void Water::Draw(Painter& painter) {
    if (waves.empty() && bubbles.empty())
        return;
    Paint paint = MakePaint({}, BlendMode::Normal);
    float alpha = paint.color.a, now = float(std::fmod(painter.Time(), 3600.0));
    auto part = [](float x) { return x - std::floor(x); };

    if (auto& sprite = wave.Get(world())) {
        const Mat4 field = painter.Transform();
        for (std::size_t i = 0; i < waves.size(); ++i) {
            const auto& [place, way] = waves[i];
            float push = 0.06f * std::sin((now / 1.6f - float(i) * 0.15f) * 6.28319f);  // runs downstream
            Mat4 turned = glm::translate(field, Vec3(place + way * push, 0));
            painter.SetTransform(glm::rotate(turned, std::atan2(way.x, -way.y), Vec3(0, 0, 1)));
            DrawAt(painter, *sprite, Vec2(0), 0.9f, paint, alpha);
        }
        painter.SetTransform(field);
    }
    if (auto& sprite = bubble.Get(world()))
        for (std::size_t i = 0; i < bubbles.size(); ++i)
            for (int n = 0; n < 3; ++n) {
                float seed = float(i) * 0.61f + float(n) * 0.29f, time = now / 3.1f + seed, round = part(time);
                float x = part(std::floor(time) * 0.618f + seed * 3) - 0.5f;  // another place each time
                Vec2 place = bubbles[i] + Vec2(x * 0.26f + std::sin(round * 9) * 0.012f, -0.14f + round * 0.26f);
                DrawAt(painter, *sprite, place, 0.3f + 0.35f * round, paint,
                    alpha * std::min(1.0f, round * 5) * std::min(1.0f, (1 - round) * 6));
            }
}

}
