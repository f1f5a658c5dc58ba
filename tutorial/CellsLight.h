#pragma once
#include "engine/ui/Widgets.h"
#include "match3/model/Point.h"

namespace Bramblewick::Tutorial {

// The bright place in a lesson's dusk: its sprite, or cells of a board with one rim round all of them. Its rectangle
// reaches half a cell beyond them.
class CellsLight : public Engine::Image {
public:
    void ShowCells(std::vector<Match3::Point> lit);  // none: the sprite again
    Match3::Point Extent() const { return size; }    // rows and columns of the lit rectangle
    void Draw(Engine::Painter& painter, const Engine::Paint& paint) override;
    COMPONENT(CellsLight, Engine::Image)
    REFLECT(pieces)

private:
    void DrawCorner(Engine::Painter& painter, const Engine::Paint& paint, int row, int column);
    Engine::SpriteRef pieces;  // an L of five cells in dusk: each corner and edge is a part of it
    std::vector<Match3::Point> cells;
    Match3::Point first{0, 0}, size{0, 0};
};

}
