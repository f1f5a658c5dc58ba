#include "tutorial/CellsLight.h"
#include <algorithm>

namespace Bramblewick::Tutorial {

using namespace Engine;
using Match3::Point;

void CellsLight::ShowCells(std::vector<Point> lit) {
    cells = std::move(lit);
    if (cells.empty())
        return;
    Point last = first = cells[0];
    for (Point p : cells) {
        first = {std::min(first.x, p.x), std::min(first.y, p.y)};
        last = {std::max(last.x, p.x), std::max(last.y, p.y)};
    }
    size = last - first + Point{1, 1};
}

void CellsLight::Draw(Painter& painter, const Paint& paint) {
    if (cells.empty())
        return Image::Draw(painter, paint);
    for (int row = 0; row <= size.x; ++row)
        for (int column = 0; column <= size.y; ++column)
            DrawCorner(painter, paint, row, column);
}

// Where the corner of four cells looks like this one lies in the picture, in cells of it from its top left.
struct CornerPiece {
    int row, column;
    bool mirrored;
};
static CornerPiece PieceOf(int lit) {  // 1: top left, 2: top right, 4: bottom left, 8: bottom right
    switch (lit) {
    case 8: return {0, 0, false};
    case 4: return {0, 1, false};
    case 2: return {3, 0, false};
    case 1: return {3, 3, false};
    case 2 + 8: return {1, 0, false};
    case 1 + 4: return {1, 1, false};
    case 1 + 2: return {3, 1, false};
    case 4 + 8: return {2, 2, false};
    case 1 + 4 + 8: return {2, 1, false};
    case 2 + 4 + 8: return {2, 1, true};
    default: return {0, 3, false};  // all dark
    }
}

void CellsLight::DrawCorner(Painter& painter, const Paint& paint, int row, int column) {
    auto& sprite = pieces.Get(world());
    if (!sprite)
        return;
    auto isLit = [&](int r, int c) { return std::ranges::find(cells, first + Point{r, c}) != cells.end(); };
    int lit =
        isLit(row - 1, column - 1) + 2 * isLit(row - 1, column) + 4 * isLit(row, column - 1) + 8 * isLit(row, column);
    if (lit == 15)
        return;
    bool upsideDown = lit == 1 + 2 + 4 || lit == 1 + 2 + 8;
    if (upsideDown)
        lit = (lit & 3) << 2 | lit >> 2;
    auto piece = PieceOf(lit);

    constexpr float border = 60, cell = 112;  // in the picture
    auto whole = sprite->Size();
    Rect part{(border + cell * (float(piece.column) - 0.5f)) / whole.x,
        1 - (border + cell * (float(piece.row) + 0.5f)) / whole.y, cell / whole.x, cell / whole.y};
    auto& all = rect();
    Vec2 one(all.width / float(size.y + 1), all.height / float(size.x + 1));
    Rect place{all.x + one.x * float(column), all.y + all.height - one.y * float(row + 1), one.x, one.y};
    if (piece.mirrored)
        place = {place.x + one.x, place.y, -one.x, one.y};
    if (upsideDown)
        place = {place.x, place.y + one.y, place.width, -one.y};
    painter.Part(*sprite, place, part, paint);
}

}
