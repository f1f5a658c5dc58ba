#pragma once
#include "engine/render/Particles.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Callback.h"

namespace Bramblewick {

// Shoots small pictures across the screen, from one place of the world to another. Reference<TrailController>.
class TrailController {
public:
    // destination is asked once, now.
    virtual void Fire(const Engine::SpriteRef& sprite, Engine::Vec3 source,
        const std::function<Engine::Vec3()>& destination, float seconds, Callback<> onComplete) = 0;

protected:
    ~TrailController() = default;
};

class ScreenSpaceTrailController : public BaseBehaviour, public TrailController {
public:
    void Fire(const Engine::SpriteRef& sprite, Engine::Vec3 source, const std::function<Engine::Vec3()>& destination,
        float seconds, Callback<> onComplete) override;
    COMPONENT(ScreenSpaceTrailController, BaseBehaviour, TrailController)
    REFLECT(iconTemplate, curve)
private:
    Engine::Link<Engine::Image> iconTemplate{this};
    Engine::Curve curve;  // the share of the way by the share of the time; none: an even pace
};

}
