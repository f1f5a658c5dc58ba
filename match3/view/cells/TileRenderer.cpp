#include "match3/view/cells/TileRenderer.h"

namespace Bramblewick::Match3::View {

static Rect Place(const TileRenderer::Tile& tile) {
    Vec2 size = tile.sprite->Size() / tile.sprite->pixelsPerUnit * tile.scale;
    return {tile.position.x - tile.sprite->pivot.x * size.x, tile.position.y - tile.sprite->pivot.y * size.y, size.x,
        size.y};
}

void TileRenderer::Add(const SpriteRef& sprite, Vec3 position, float scale) {
    if (auto& found = sprite.Get(world()))
        tiles.push_back({found, Vec2(position), scale});
}

void TileRenderer::Draw(Painter& painter) {
    Paint paint = MakePaint({}, BlendMode::Normal);
    for (auto& tile : tiles)
        painter.Image(*tile.sprite, Place(tile), paint);
}

Bounds TileRenderer::LocalBounds() const {
    if (tiles.empty())
        return {};
    Bounds all{Vec3(1e30f), Vec3(-1e30f)};
    for (auto& tile : tiles) {
        Rect r = Place(tile);
        all.min = glm::min(all.min, Vec3(r.x, r.y, 0));
        all.max = glm::max(all.max, Vec3(r.x + r.width, r.y + r.height, 0));
    }
    return all;
}

}
