#pragma once
#include "engine/render/Renderer.h"
#include "framework/core/Names.h"

namespace Bramblewick::Match3::View {

// What moves on the water: crests that show which way a river flows, between the crops on its pads, and bubbles that
// rise in ponds. They follow the clock alone.
class Water : public Renderer {
public:
    SpriteRef wave, bubble;
    void Clear() {
        waves.clear();
        bubbles.clear();
    }
    void AddWave(Vec3 from, Vec3 to) { waves.push_back({Vec2(from + to) * 0.5f, Vec2(to - from)}); }
    void AddBubbles(Vec3 place) { bubbles.push_back(Vec2(place)); }
    void Draw(Painter& painter) override;
    COMPONENT(Water, Renderer)
    REFLECT(wave, bubble)
private:
    struct Wave {
        Vec2 place, way;
    };
    std::vector<Wave> waves;
    std::vector<Vec2> bubbles;
};

}
