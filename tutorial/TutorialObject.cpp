#include "tutorial/TutorialObject.h"
#include "framework/core/Log.h"

namespace Bramblewick::Tutorial {

using Engine::SceneObject;

void TutorialObjectContainer::RegisterObject(const std::string& key, SceneObject& object) {
    if (key.empty())
        Log::Error("Trying to register tutorial object <color=red>{0}</color> with key <color=red>{1}</color>",
            object.name, key);
    registeredObjects[key] = &object;
}

SceneObject* TutorialObjectContainer::GetObject(const std::string& key) const {
    auto found = registeredObjects.find(key);
    return found == registeredObjects.end() ? nullptr : found->second.get();
}

void TutorialObject::Register() {
    if (auto* container = object().GetComponentInParent<TutorialObjectContainer>())
        container->RegisterObject(name, object());
    else
        Log::Warning("No lesson can find {0}: no TutorialObjectContainer stands above {1}", name, object().FullPath());
}

void TutorialObject::SetName(const std::string& newName) {
    auto* container = object().GetComponentInParent<TutorialObjectContainer>();
    if (container)
        container->UnregisterKey(name);
    name = newName;
    Register();
}

}
