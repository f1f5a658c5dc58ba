#pragma once
#include "engine/render/RenderTarget.h"
#include "engine/render/Screen.h"

namespace Engine {

class Camera;

struct FrameStatistics {
    int drawCalls = 0, triangles = 0, vertices = 0, uploads = 0;
    std::size_t textureBytes = 0;     // of video memory
    std::vector<const char*> breaks;  // why each draw call but the first had to begin: "blend mode", "stencil"…
};

// The picture of a world: draws it at World::onDraw with the OpenGL ES 3 context that is current when it is made and
// whenever the world steps. A world without a picture has none; then nothing here is asked.
class Graphics : public Service {
public:
    static Graphics& Add(World& world);                     // throws std::runtime_error when the context is unfit
    virtual const FrameStatistics& Statistics() const = 0;  // of the last frame
    std::string Describe() const;                           // "12 draw calls: 3 for blend mode, …", for the console

    virtual std::string DescribeTextures() const = 0;  // what takes the memory, largest first

    virtual std::shared_ptr<RenderTarget> MakeTarget(int width, int height) = 0;
    virtual void Render(Camera& camera, RenderTarget& into, std::uint32_t mask) = 0;
    // Anything else by hand: coordinates are the target's pixels from the bottom left.
    virtual void Paint(RenderTarget& into, Color clear, const std::function<void(Painter&)>& paint) = 0;
    // The scene as it is now, drawn once more; factor: so many times smaller.
    virtual Picture Screenshot() = 0;
    virtual std::shared_ptr<RenderTarget> CaptureScreen(int factor = 1) = 0;
    // Each pass widens the blur by about two pixels of the target; cheap on small targets.
    virtual void Blur(RenderTarget& target, int passes) = 0;

    bool drawToWindow = true;  // off: frames go on without a picture (minimised)
    // On: while nothing moves fast, only every second frame gets a picture. Who shows them asks whether there is one.
    bool rests = false;
    virtual bool HasNewPicture() const = 0;
    virtual void Stir() = 0;  // somebody touches: each frame is drawn for a while
};

}
