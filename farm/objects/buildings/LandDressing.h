#pragma once
#include "engine/scene/SceneObject.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

// What a house's model sets out on its land. The house turns to the camera; this lies flat on the ground below it, x to
// the right and z away from the viewer, as the farm's decorations do.
class LandDressing : public Engine::Component {
public:
    void LieFlat();                                    // now, instead of at the end of this frame
    std::vector<Engine::SceneObject*> Things() const;  // of each that is seen, a part in its middle
    void Grow(std::function<void()> onEnd);            // when the land has just been opened: from the house on
    COMPONENT(LandDressing, Engine::Component)
protected:
    void OnLateUpdate() override { LieFlat(); }
};

}
