#pragma once
#include "engine/render/Painter.h"
#include "engine/scene/World.h"

namespace Engine {

class Camera;
class Renderer;
class ParticleSystem;

// The window's size, and all that could be seen in it. Every world has one, with a picture or without.
class Screen : public Service {
public:
    static Screen& Of(World& world);  // made when first asked for

    int width = 1080, height = 1920;  // pixels that are drawn to
    float dpi = 160;
    Rect safeArea{0, 0, 1080, 1920};  // without notches and rounded corners
    Vec2 Size() const { return {float(width), float(height)}; }
    void Resize(int w, int h);  // by the host; the safe area becomes the whole
    Event<> onResized;

    // What lies over all cameras: the canvases. Coordinates are pixels from the bottom left.
    Event<Painter&> onOverlay;
    Event<Painter&> onTop;  // over the canvases: what only developers see

    const std::vector<Camera*>& Cameras() const { return cameras; }  // active ones
    // The active camera tagged "MainCamera", else the first active one without a target; nullptr when there is none.
    Camera* MainCamera() const;
    const std::vector<Renderer*>& Renderers() const { return renderers; }  // active ones

private:
    friend class Camera;
    friend class Renderer;
    friend class ParticleSystem;
    void Add(Camera* camera);
    void Remove(Camera* camera);
    void Add(Renderer* renderer);
    void Remove(Renderer* renderer);
    void Add(ParticleSystem* effect);  // one that lives; it leaves by itself
    void AdvanceEffects();
    std::vector<Ptr<ParticleSystem>> effects;
    std::vector<Camera*> cameras;
    std::vector<Renderer*> renderers;
};

}
