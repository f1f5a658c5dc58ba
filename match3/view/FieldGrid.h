#pragma once
#include "engine/scene/SceneObject.h"
#include "match3/model/Point.h"

namespace Bramblewick::Match3::View {

// Where the cells of a field lie. Local places are those below the field's root, which the field is centred on.
class FieldGrid {
public:
    static constexpr float CELL_SIZE = 0.6f;
    FieldGrid() = default;
    FieldGrid(Point fieldSize, Engine::SceneObject* fieldRoot) : size(fieldSize), root(fieldRoot) {}
    Point Size() const { return size; }

    Engine::Vec3 TopLeft() const {  // the middle of cell (0, 0)
        return {-(size.y * 0.5f - 0.5f) * CELL_SIZE, (size.x * 0.5f - 0.5f) * CELL_SIZE, 0};
    }
    Engine::Vec3 TopLeftNoOffset() const {  // its outer corner
        return {-size.y * 0.5f * CELL_SIZE, size.x * 0.5f * CELL_SIZE, 0};
    }
    Engine::Vec3 FieldToLocal(float row, float column) const {
        return TopLeft() + Engine::Vec3(column, -row, 0) * CELL_SIZE;
    }
    Engine::Vec3 FieldToLocal(Point p) const { return FieldToLocal(float(p.x), float(p.y)); }
    Engine::Vec3 FieldToWorld(Point p) const { return root->ToWorld(FieldToLocal(p)); }
    Engine::Vec3 LocalToWorld(Engine::Vec3 p) const { return root->ToWorld(p); }
    Engine::Vec3 WorldToLocal(Engine::Vec3 p) const { return root->ToLocal(p); }
    Point WorldToField(Engine::Vec3 world) const {  // perhaps outside
        auto at = WorldToLocal(world) - TopLeftNoOffset();
        return {int(std::floor(-at.y / CELL_SIZE)), int(std::floor(at.x / CELL_SIZE))};
    }

private:
    Point size;
    Engine::SceneObject* root = nullptr;
};

}
