#pragma once
#include "engine/render/Renderer.h"

namespace Bramblewick::Farm {

// White pickets along a way, with two rails between them. Each picket is drawn among what stands on the farm, and
// nobody walks through them.
//     {"Fence": {"points": [[0,0],[6,0],[6,4]]}}
class Fence : public Engine::Component {
public:
    std::vector<Engine::Vec2> points;  // x and z of its corners
    float distance = 0.42f;
    Engine::SpriteRef post{"scenery/post"}, rail{"scenery/rail"};
    COMPONENT(Fence, Engine::Component)
    REFLECT(points, distance, post, rail)
protected:
    void OnAwake() override;
};

class FencePost : public Engine::Renderer {
public:
    const Fence* fence = nullptr;
    Engine::Vec3 last{0}, next{0};  // to the posts beside it; 0: none
    void Draw(Engine::Painter& painter) override;
    float Reach() const override { return 2; }
    COMPONENT(FencePost, Engine::Renderer)
};

}
