#pragma once
#include "engine/ui/Canvas.h"

namespace Bramblewick {

// How far a speech bubble steps aside from over its speaker: where the screen's edge or a button would hide it.
class StepAside {
public:
    // speaker: where its words belong, over its head; both in the screen's pixels. In units of the bubble's canvas,
    // changing smoothly.
    Engine::Vec2 From(const Engine::SceneObject& bubble, Engine::Vec2 speaker, Engine::Vec2 feet);
    void Forget() { lookedAt = -1; }  // the next bubble stands where it should at once

private:
    double lookedAt = -1;
    Engine::Vec2 wanted{0, 0}, now{0, 0};
};

// Beside FollowsWorld: a bubble whose words can always be read while its speaker is on the screen.
class StaysInSight : public Engine::Component {
public:
    COMPONENT(StaysInSight, Engine::Component)
    REFLECT(tail)
protected:
    void OnEnable() override { aside.Forget(); }
    void OnLateUpdate() override;

private:
    Engine::Link<Engine::SceneObject> tail{this};
    StepAside aside;
};

// The tail of a bubble that has stepped aside still points to its speaker, as far as it can.
void SlideTail(Engine::SceneObject& tail, Engine::Vec2 aside);

}
