#pragma once
#include "engine/scene/SceneObject.h"
#include "farm/world/terrain/GroundShape.h"

namespace Bramblewick::Farm {

class Planting;

// A piece of one of its rows.
class PlantingRow : public Engine::Renderer {
public:
    struct Plant {
        Engine::SpritePtr sprite;
        Engine::Vec2 place, size;
        float haze;
        bool mirrored;
    };
    const Planting* planting = nullptr;
    std::vector<Plant> plants;  // from far to near
    float reach = 0;
    // Those that hide who stands here from the main camera when it looks there.
    static std::vector<PlantingRow*> Before(Engine::World& world, Engine::Vec3 place);
    void Draw(Engine::Painter& painter) override;
    float Reach() const override { return reach; }
    COMPONENT(PlantingRow, Engine::Renderer)
};

// Sets pictures all over a shape of the ground: woods, flowers, beds in rows. They face the viewer and take no objects
// of their own; each row is drawn among what stands on the farm, by its distance.
//     {"Planting": {"outline": [[0,0],[9,0],[9,6],[0,6]], "sprites": ["scenery/cabbage"], "distance": 0.8, "stray": 0}}
class Planting : public Engine::Component {
public:
    std::vector<Engine::Vec2> outline;   // x and z
    bool smooth = false;                 // a curve through the points
    Engine::Link<GroundShape> on{this};  // in place of an outline: a shape beside this object
    std::vector<Engine::SpriteRef> sprites;
    float distance = 1, rowDistance = 0;  // between two of a row, and between rows (0: the same)
    float stray = 0.35f;                  // how far from its place each may stand, in distances; 0: in even rows
    float thin = 0;                       // 0..1: so many places stay empty
    Engine::Vec2 size{1, 1};              // from, to; 1: as drawn
    bool mirrored = true;                 // every other one
    float sway = 0;                       // of the tops in the wind, in units
    int order = 0;
    int seed = 1;
    std::vector<Engine::Link<GroundShape>> bare;  // nothing grows on these
    Engine::Vec2 hazeFrom{0, 0};                  // z where haze begins, and where it would hide all; equal: none
    Engine::Color haze{0.85f, 0.96f, 0.78f, 1};
    float shadow = 0;  // width of a soft one on the ground, in widths of the picture
    Engine::SpriteRef shade{"scenery/shade"};
    Engine::Color shadeColor;
    float trunk = 0;  // as wide as this, nobody walks through a plant

    COMPONENT(Planting, Engine::Component)
    REFLECT(outline, smooth, on, sprites, distance, rowDistance, stray, thin, size, mirrored, sway, order, seed, bare,
        hazeFrom, haze, shadow, shade, shadeColor, trunk)
protected:
    void OnStart() override;  // after the bare shapes have been built
private:
    bool IsBare(Engine::Vec2 place) const;
    void AddRow(std::vector<PlantingRow::Plant> plants, Engine::Vec2 middle);
};

}
