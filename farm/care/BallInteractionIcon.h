#pragma once
#include "farm/care/CareIcon.h"
#include "farm/care/WishSettings.h"

namespace Engine {
class SpriteRenderer;
}

namespace Bramblewick::Interactions {

// A ball that a tap throws to the animal. It jumps back, and whoever taps in time throws it again in the air; else it
// comes rolling back.
class BallInteractionIcon : public ThrowingIcon, public Engine::IPointerClick {
public:
    using AdditionalData = Wishes::AnimalWishSettings::AdditionalData;

    std::string object3d;  // path of the ball's template
    // Seconds; the last three count from the moment at which the ball turns back.
    float ballFlyingTime = 1, ballFlyingTimeBack = 2, fadeOutTimeout = 0.6f, clickDisableTimeout = 0.6f,
          canClickTimeout = 0.2f;

    // The delays after which the animal jumps, in each of its two ways; none: half a second.
    void Init(
        int interactions, float progressSoFar, const AdditionalData* firstDelay, const AdditionalData* secondDelay);
    void Activate() override;
    void Deactivate() override;
    void OnTap() override { Throw(); }
    void OnPointerClick(Engine::PointerEvent&) override { Throw(); }
    Engine::SceneObject* BallInstance() const { return ball.get(); }

    COMPONENT(BallInteractionIcon, ThrowingIcon, Engine::IPointerClick)
    REFLECT(object3d, ballFlyingTime, ballFlyingTimeBack, fadeOutTimeout, clickDisableTimeout, canClickTimeout)
protected:
    void Place() override;
    void OnDestroy() override;

private:
    void Throw();
    void React(bool first);
    void Bounce(Engine::Vec3 from);
    void LetThrowAgain();
    void SetCanFly(bool can);
    void WatchEdges();
    void End();
    void RollBack();
    void RemoveBall();
    void StopMotions();

    Engine::Ptr<Engine::SceneObject> ball;
    Engine::Ptr<Engine::SpriteRenderer> picture;  // of the ball
    Engine::Ptr<Engine::SceneObject> now;         // its child "Now", seen while a tap catches it in the air
    Engine::Vec3 ballStartingPos{0};
    bool ballCanFly = false, disposeAfterEnd = false, flying = false, fadingOut = false;
    std::optional<float> delays[2];
    Engine::Tween sequenceFront, sequenceBack, iconFade;
};

}
