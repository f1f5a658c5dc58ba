#pragma once
#include "farm/world/terrain/GroundShape.h"

namespace Bramblewick::Events {

// A piece of snowy ground on its object's x and z, soft with drifts and hollows, lit where lanterns stand. All of that
// lies in the colours of one mesh, which costs no more to draw than a plain floor.
class SnowGround : public Engine::MeshRenderer {
public:
    struct Light {  // or a shadow
        Engine::Vec2 at{0, 0}, radius{1, 1};
        Engine::Color color;  // alpha: how strong it is in its middle
        REFLECT(at, radius, color)
    };
    Engine::Vec2 from{-12, 0}, to{12, 20};  // its corners
    Engine::Color nearColor, middleColor, farColor;
    int drifts = 13;
    int seed = 1;
    std::vector<Light> lights;

    COMPONENT(SnowGround, Engine::MeshRenderer)
    REFLECT(from, to, nearColor, middleColor, farColor, drifts, seed, lights)
protected:
    void OnAwake() override;
};

// Prints on both sides of the middle of ways. Around the waypoints beside this object there are none.
class PawPrints : public Engine::Renderer {
public:
    std::vector<Engine::Link<Farm::GroundShape>> ways;
    Engine::SpriteRef sprite;
    Engine::Color color;
    float distance = 0.55f;
    float shown = 1;  // 0..1: how far they lead by now

    void Draw(Engine::Painter& painter) override;
    COMPONENT(PawPrints, Engine::Renderer)
    REFLECT(ways, sprite, color, distance, shown)
protected:
    void OnStart() override;

private:
    struct Print {
        Engine::Vec2 at, way;
    };
    void Follow(const Farm::GroundShape& way);
    std::vector<Print> prints;
};

}
