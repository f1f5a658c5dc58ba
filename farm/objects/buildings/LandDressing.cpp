#include "farm/objects/buildings/LandDressing.h"
#include "engine/render/Renderer.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

void LandDressing::LieFlat() {
    static const Engine::Quat flat = glm::angleAxis(glm::radians(215.0f), Engine::Vec3(0, 1, 0));
    // Turning it again would have all below it placed anew.
    if (std::abs(glm::dot(object().WorldRotation(), flat)) < 0.9999999f)
        object().SetWorldRotation(flat);
}

std::vector<Engine::SceneObject*> LandDressing::Things() const {
    std::vector<Engine::SceneObject*> things;
    for (auto& part : object().children())
        for (auto& thing : part->children())
            if (const auto seen = thing->GetComponentsInChildren<Engine::Renderer>(); !seen.empty())
                things.push_back(&seen[seen.size() / 2]->object());
    return things;
}

}
