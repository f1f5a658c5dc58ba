#pragma once
#include "engine/render/Camera.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

// A blurred picture of what the main camera sees, taken anew whenever it is switched on. It stands in for the
// world behind a window: canvases with a higher order than its own stay sharp.
class Blur : public BaseBehaviour {
public:
    int factor = 2;           // passes; each widens the blur by about two pixels of the picture
    int shrink = 2;           // so many pixels of the screen are one of the picture: softer, and quicker to make
    std::vector<int> layers;  // only these; none: all that the camera sees
    void Bake();
    void SetAlpha(float alpha);
    void OnEnable() override;
    void OnDisable() override;
    COMPONENT(Blur, BaseBehaviour)
    REFLECT(factor, shrink, layers)
private:
    Engine::Self<Engine::Image> image{this};
    void HideWorld(bool hidden);
    std::shared_ptr<Engine::RenderTarget> target;
    Engine::Ptr<Engine::Camera> resting;  // sees nothing for now
    std::uint32_t ownMask = 0;            // of that camera
};

}
