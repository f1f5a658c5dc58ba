#pragma once
#include "engine/scene/SceneObject.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick::Farm {

// Keeps a label on the screen over something in the world, always at its own size. Goes when that has ended.
class FollowsWorld : public BaseBehaviour {
public:
    float lift = 0;            // upwards on the screen, in units of the world
    Engine::Vec2 shift{0, 0};  // in units of the canvas
    void Follow(Engine::SceneObject& what) {
        anchor = &what;
        Place();
    }
    // Makes one of these labels on the scene's canvas for them, which comes with the first.
    static Engine::SceneObject* AddLabel(const Engine::Template& source, Engine::SceneObject& over);

    COMPONENT(FollowsWorld, BaseBehaviour)
    REFLECT(lift, shift)
protected:
    void OnLateUpdate() override { Place(); }

private:
    void Place();
    Engine::Ptr<Engine::SceneObject> anchor;
};

}
