/*
 * Builds a flat snow mesh whose look lies in its vertex colours, and lays and draws paw prints
 * along ways. On waking, the ground picks drifts from a seeded generator, sets up a grid that is
 * finer in the middle, and colours each vertex by depth, drifts and lights, in that order. The
 * prints are worked out once at the start, those near waypoints are dropped, and Draw shows as
 * many of the rest as shown allows.
 */
#include "events/adventure/map/SnowGround.h"
#include "engine/base/Random.h"
#include "events/adventure/map/WaypointBehaviour.h"
#include "farm/world/terrain/Polygon.h"

namespace Bramblewick::Events {

using namespace Engine;

namespace {

constexpr float step = 0.5f;  // units between two vertices: what is painted is softer
constexpr float middle = 8;   // to each side; beyond it there are woods, which need no detail

// Where vertices stand across.
std::vector<float> Columns(float from, float to) {
    std::vector<float> at{from};
    while (at.back() < to) {
        const float x = at.back();
        const bool isFine = x >= -middle && x < middle;
        // The nearest of three limits wins: the next step, the far edge, and the start of the fine
        // part. From -12 to 12 this gives -12, then -8 to 8 in halves, then 12: 35 columns.
        at.push_back(std::min({x + (isFine ? step : 4), to, x < -middle ? -middle : to}));
    }
    return at;
}

const Color hollow = Color::Parse("#7FA6E4"), drift{1, 1, 1, 1};

Color Shaded(Color base, const SnowGround::Light& light, Vec2 place, float solid) {
    // Measured in radii, so 1 is the rim of the ellipse. Up to solid the colour has its full
    // alpha, then it fades to nothing at the rim: with solid 0.5, a place at 0.75 gets half the
    // alpha.
    const float away = glm::length((place - light.at) / light.radius);
    const float share = light.color.a * (1 - glm::smoothstep(solid, 1.0f, away));
    return Lerp(base, light.color.WithAlpha(1), share);
}

}

void SnowGround::OnAwake() {
    // The same seed gives the same drifts; another draw from chance in the loop would shift all
    // that follow.
    Random chance{std::uint64_t(seed)};
    std::vector<Light> hollows, heaps;
    for (int i = 0; i < drifts; ++i) {
        const Vec2 at{chance.Range(-middle, middle), chance.Range(from.y + 1, to.y - 1)};
        const float r = chance.Range(1.25f, 3.2f);
        // Each hollow is its heap's ellipse pushed a little aside and nearer: for r = 2 by 0.28
        // and -0.54.
        hollows.push_back({at + Vec2(0.14f, -0.27f) * r, {r, r * 0.62f}, hollow.WithAlpha(0.5f)});
        heaps.push_back({at, {r, r * 0.62f}, drift});
    }

    auto made = std::make_shared<Mesh>();
    const Vec2 size = to - from;
    const auto columns = Columns(from.x, to.x);
    const int across = int(columns.size()) - 1, deep = int(std::ceil(size.y / step));
    for (int j = 0; j <= deep; ++j)
        for (int i = 0; i <= across; ++i) {
            const float share = float(j) / float(deep);
            const Vec2 place{columns[std::size_t(i)], from.y + size.y * share};
            // The near colour blends into the middle one over the first 60% of the depth, and that
            // into the far one over the rest. A share of 0.3 is halfway through the first blend,
            // 0.8 halfway through the second.
            Color color = share < 0.6f ? Lerp(nearColor, middleColor, share / 0.6f)
                                       : Lerp(middleColor, farColor, (share - 0.6f) / 0.4f);
            // A heap goes over its own hollow, which leaves the hollow to show along one edge as
            // shade. The lights come last and so tint the drifts too.
            for (std::size_t k = 0; k < heaps.size(); ++k)
                color = Shaded(Shaded(color, hollows[k], place, 0.5f), heaps[k], place, 0.45f);
            for (auto& light : lights)
                color = Shaded(color, light, place, 0);
            made->vertices.push_back({{place.x, 0, place.y}, {0, 0}, color});
        }
    for (int j = 0; j < deep; ++j)
        for (int i = 0; i < across; ++i) {
            const int a = j * (across + 1) + i, b = a + across + 1;
            // Two triangles for each cell. Indices have 16 bits, so the grid must keep to 65536
            // vertices; the default ground has 35 * 41 = 1435.
            for (int corner : {a, a + 1, b + 1, a, b + 1, b})
                made->triangles.push_back(std::uint16_t(corner));
        }
    made->Finish();
    mesh = std::move(made);
}

// ---- prints ----

void PawPrints::OnStart() {
    for (auto& way : ways)
        if (way)
            Follow(*way);
    const auto waypoints = object().parent()->GetComponentsInChildren<WaypointBehaviour>(true);
    std::erase_if(prints, [&](auto& print) {
        return std::ranges::any_of(waypoints, [&](auto* point) {
            const Vec3 place = object().ToLocal(point->GetLocation());
            return glm::distance(Vec2(place.x, place.z), print.at) < 1;
        });
    });
}

void PawPrints::Follow(const Farm::GroundShape& shape) {
    const auto line = Farm::Polygon::Bends(shape.outline, shape.corner);
    // How far into the current piece the next print lies. The rest is carried over corners: at a
    // distance of 0.55, a piece of length 1 gets a print at 0.55, and the next comes 0.1 into the
    // following piece. A piece of no length is passed over without a division, but distance must
    // be above zero or the inner loop would not end.
    float next = distance;
    for (std::size_t i = 0; i + 1 < line.size(); ++i) {
        const Vec2 piece = line[i + 1] - line[i];
        const float length = glm::length(piece);
        for (; next < length; next += distance) {
            const Vec2 ahead = piece / length, aside{ahead.y, -ahead.x};
            // The number of prints so far picks the side, so left and right keep alternating round
            // corners and from one way to the next.
            prints.push_back({line[i] + ahead * next + aside * (prints.size() % 2 ? 0.14f : -0.14f), ahead});
        }
        next -= length;
    }
}

void PawPrints::Draw(Painter& painter) {
    const auto& picture = sprite.Get(world());
    const Vec2 half = Vec2(picture->width, picture->height) / (2 * picture->pixelsPerUnit);
    const Paint paint = MakePaint(color, BlendMode::Normal);
    const Color plain[4];
    // Half of 21 prints is 10.5, which rounds to 11. Above 1, shown would lead past the end of
    // prints.
    const std::size_t count = std::size_t(std::lround(shown * float(prints.size())));
    for (std::size_t i = 0; i < count; ++i) {
        const Vec2 up = prints[i].way * half.y, right = Vec2(prints[i].way.y, -prints[i].way.x) * half.x;
        const auto corner = [&](Vec2 p) { return Vec3(prints[i].at.x + p.x, 0, prints[i].at.y + p.y); };
        const Vec3 corners[4] = {corner(-up - right), corner(right - up), corner(up + right), corner(up - right)};
        painter.Corners(picture.get(), corners, plain, paint);
    }
}

}
