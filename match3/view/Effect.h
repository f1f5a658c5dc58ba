#pragma once
#include "engine/render/Particles.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/SceneObjectPool.h"

namespace Bramblewick::Match3::View {

// On the root of a template that plays once and goes back to the pool by itself: see FieldConstructor::PlayEffect. It
// lasts until its last particle has gone, and its animators, if it has any, for `seconds`.
class Effect : public BaseBehaviour, public PooledObject {
public:
    float seconds = 0;
    std::vector<std::string> tinted;  // names of the objects whose particles and sprites take the colour; none: its own
    void Play(Color color);           // from the start
    void Last(float atLeast) { end = std::max(end, world().scheduler.Now() + atLeast); }  // seconds from now on
    bool IsOver() const;
    virtual void Between(Vec3 /*one*/, Vec3 /*two*/) {}  // the two places that it is about, seen from its own

    void OnGetFromObjectPool() override {}
    void OnPutIntoObjectPool() override;
    COMPONENT(Effect, BaseBehaviour, PooledObject)
    REFLECT(seconds, tinted)
protected:
    void OnAwake() override;

private:
    std::vector<ParticleSystem*> particles;
    double end = 0;
};

}
