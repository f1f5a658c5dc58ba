#pragma once
#include "engine/render/Renderer.h"
#include "framework/core/Names.h"
#include "match3/model/GridField.h"
#include "match3/view/FieldGrid.h"

namespace Bramblewick::Match3::View {

// Cells go dark beneath an explosion's light, and golden where chips come together. The chips above them stay bright.
class DarkCells : public Renderer {
public:
    Color color{0.2f, 0.09f, 0.4f, 0.72f};
    Color merged{1, 0.74f, 0.16f, 0.6f};
    float fadeIn = 0.1f, fadeOut = 0.3f;
    void Build(const FieldGrid& grid, const std::vector<Point>& cells);
    void LightOut(Point cell, float seconds);  // dark for so long before it fades
    void LightOutAll(float seconds);
    void Merge(Point cell);
    bool IsDark() const;
    void Draw(Painter& painter) override;
    COMPONENT(DarkCells, Renderer)
    REFLECT(color, merged, fadeIn, fadeOut)
private:
    struct Shade {
        Vec2 place{0, 0};
        double from = -1e9, until = -1e9;
        bool merged = false;
    };
    float Strength(const Shade& shade) const;
    GridField<Shade> shades;
    std::vector<Point> cells;
    double lastEnd = -1e9;
};

}
