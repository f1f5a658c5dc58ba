#pragma once
#include "engine/render/Renderer.h"
#include "framework/core/Names.h"

namespace Bramblewick::Match3::View {

// What moves on the water: ripples that drift with a river, bubbles that rise in ponds. They follow the clock alone.
class Water : public Renderer {
public:
    SpriteRef wave, bubble;
    void Clear() {
        waves.clear();
        bubbles.clear();
    }
    // drift: the way to the next cell, or none.
    void AddWave(Vec3 place, Vec2 drift) { waves.push_back({Vec2(place), drift}); }
    void AddBubbles(Vec3 place) { bubbles.push_back(Vec2(place)); }
    void Draw(Painter& painter) override;
    COMPONENT(Water, Renderer)
    REFLECT(wave, bubble)
private:
    struct Wave {
        Vec2 place, drift;
    };
    std::vector<Wave> waves;
    std::vector<Vec2> bubbles;
};

}
