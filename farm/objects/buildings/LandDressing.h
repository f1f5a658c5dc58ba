#pragma once
#include "engine/scene/SceneObject.h"
#include <set>

namespace Bramblewick::Farm::MapObjects::Buildings {

// What a house's model sets out on its land. The house turns to the camera; this lies flat on the ground below it, x to
// the right and z away from the viewer, as the farm's decorations do.
class LandDressing : public Engine::Component {
public:
    void LieFlat();  // now, instead of at the end of this frame
    std::set<std::string> Names() const;
    void Grow(const std::set<std::string>& known = {});  // from the house on, but for what stood there before
    COMPONENT(LandDressing, Engine::Component)
protected:
    void OnLateUpdate() override { LieFlat(); }
};

}
