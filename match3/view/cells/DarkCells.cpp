#include "match3/view/cells/DarkCells.h"

namespace Bramblewick::Match3::View {

void DarkCells::Build(const FieldGrid& grid, const std::vector<Point>& all) {
    cells = all;
    shades = GridField<Shade>(grid.Size());
    for (Point p : cells)
        shades[p].place = Vec2(grid.FieldToLocal(p));
    lastEnd = -1e9;
}

float DarkCells::Strength(const Shade& s) const {
    double now = world().scheduler.Now();
    if (now >= s.until + fadeOut)
        return 0;
    float in = fadeIn > 0 ? float((now - s.from) / fadeIn) : 1,
          out = fadeOut > 0 ? 1 - float((now - s.until) / fadeOut) : 1;
    return std::clamp(std::min(in, out), 0.0f, 1.0f);
}

void DarkCells::LightOut(Point cell, float seconds) {
    if (!shades.Contains(cell))
        return;
    auto& s = shades[cell];
    double now = world().scheduler.Now();
    s.from = now - Strength(s) * fadeIn;  // goes on from where it is
    s.until = std::max(s.until, now + std::max(seconds, fadeIn));
    s.merged = false;
    lastEnd = std::max(lastEnd, s.until + fadeOut);
}
void DarkCells::Merge(Point cell) {
    if (!shades.Contains(cell) || Strength(shades[cell]) > 0)
        return;  // an explosion's shade stays
    LightOut(cell, 0);
    shades[cell].merged = true;
}
void DarkCells::LightOutAll(float seconds) {
    for (Point p : cells)
        LightOut(p, seconds);
}

bool DarkCells::IsDark() const { return world().scheduler.Now() < lastEnd; }

void DarkCells::Draw(Painter& painter) {
    if (!IsDark())
        return;
    const Paint dark = MakePaint(color, BlendMode::Normal), golden = MakePaint(merged, BlendMode::Normal);
    constexpr float size = FieldGrid::CELL_SIZE;
    for (Point p : cells) {
        float strength = Strength(shades[p]);
        if (strength <= 0)
            continue;
        Paint paint = shades[p].merged ? golden : dark;
        paint.color.a *= strength;
        painter.Quad({shades[p].place.x - size / 2, shades[p].place.y - size / 2, size, size}, paint);
    }
}

}
