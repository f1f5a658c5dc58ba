#pragma once
#include "engine/anim/Animator.h"
#include "engine/anim/Easing.h"
#include "engine/render/Particles.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Callback.h"
#include "ui/elements/Bezier.h"

namespace Bramblewick {

// Flies from where it is to a point of the screen, and is gone. With a SettingsFlyByBezier beside it in an arc.
class FlyingInterfaceItemObject : public BaseBehaviour {
public:
    float FlyTime = 0.6f;      // seconds
    bool DontDestroy = false;  // its user removes it
    // It is seen at once, and sets out after the delay. onComplete: it has arrived.
    void Fly(Engine::Vec3 targetPosition, Callback<> onComplete = {}, float delay = 0);
    void TrySomeAnimation(const char* state);  // of its animator, if it has one
    void DestroyObject() { object().Destroy(); }
    COMPONENT(FlyingInterfaceItemObject, BaseBehaviour)
    REFLECT(FlyTime, DontDestroy, ease, animator, particleSystem)
private:
    Engine::Routine FlyLater(Engine::Vec3 targetPosition, Callback<> onComplete, float delay);
    void SetOut(Engine::Vec3 targetPosition, Callback<> onComplete);

    Engine::Ease ease = Engine::Ease::InOutSine;
    Engine::Link<Engine::Animator> animator{this};
    Engine::Link<Engine::ParticleSystem> particleSystem{this};
};

// Bends the flight of the item beside it: a curve whose two inner points lie so far from its ends.
class SettingsFlyByBezier : public Bezier {
public:
    Engine::Vec3 TargetPosition{0};
    void ChangePoint(int index, Engine::Vec3 value) override;  // its ends stay at the object and the target
    void UpdateSomePoints() override;                          // from the object's present place to the target
    COMPONENT(SettingsFlyByBezier, Bezier)
    REFLECT(startOffset, targetOffset)
private:
    Engine::Vec3 startOffset{0}, targetOffset{0};  // in canvas units
};

}
