#pragma once
#include "engine/anim/Tween.h"
#include "engine/render/Camera.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

// A blurred picture of everything that lies lower than its own canvas, taken anew whenever it is switched on and when
// the screen's size changes. It stands in for that, which has nothing to draw meanwhile, and fades when switched off.
class Blur : public BaseBehaviour {
public:
    int factor = 1;  // passes; each widens the blur by about two pixels of the picture
    int shrink = 4;  // so many pixels of the screen are one of the picture: softer, and quicker to make
    void Bake();
    void Renew();  // what lies lower has changed
    void OnEnable() override;
    void OnDisable() override;
    COMPONENT(Blur, BaseBehaviour)
    REFLECT(factor, shrink)
private:
    Engine::Routine BakeAgain();
    void HideWorld();
    void ShowWorld();
    Engine::Self<Engine::Image> image{this};
    Engine::Ptr<Engine::Camera> restingCamera;  // sees nothing for now
    std::uint32_t ownMask = 0;                  // of that camera
    std::vector<Engine::Ptr<Engine::Canvas>> restingCanvases;
    Engine::RoutineHandle renewal;
    Engine::Tween fading;
};

}
