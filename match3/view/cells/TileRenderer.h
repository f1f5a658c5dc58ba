#pragma once
#include "engine/render/Renderer.h"
#include "framework/core/Names.h"

namespace Bramblewick::Match3::View {

// Many pictures that stand still, drawn in order as one: the cells, the tray. An object for each would cost more than
// all that moves.
class TileRenderer : public Renderer {
public:
    struct Tile {
        SpritePtr sprite;
        Vec2 position;  // of its pivot, below the object
        float scale = 1;
    };
    std::vector<Tile> tiles;
    void Add(const SpriteRef& sprite, Vec3 position, float scale = 1);  // nothing when it names none
    void Draw(Painter& painter) override;
    Bounds LocalBounds() const override;
    COMPONENT(TileRenderer, Renderer)
};

}
