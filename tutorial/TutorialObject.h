#pragma once
#include "framework/core/BaseBehaviour.h"
#include "ui/TutorialTarget.h"
#include <unordered_map>

namespace Bramblewick::Tutorial {

// Above everything that lessons point at: finds it by name. Scenes and large windows have one each.
class TutorialObjectContainer : public BaseBehaviour {
public:
    void RegisterObject(const std::string& key, Engine::SceneObject& object);  // the last one holds
    void UnregisterKey(const std::string& key) { registeredObjects.erase(key); }
    Engine::SceneObject* GetObject(const std::string& key) const;  // nullptr: none, or it is gone
    template <class T> T* GetObject(const std::string& key) const {
        auto* object = GetObject(key);
        return object ? object->GetComponent<T>() : nullptr;
    }
    COMPONENT(TutorialObjectContainer, BaseBehaviour)

private:
    std::unordered_map<std::string, Engine::Ptr<Engine::SceneObject>> registeredObjects;
};

// Gives its object a name for lessons: {"TutorialObject": {"name": "play_button"}}.
class TutorialObject : public BaseBehaviour, public TutorialTarget {
public:
    void Init() {
        if (initOnAwake)
            Register();
    }
    void Register();
    void SetName(const std::string& newName) override;

    COMPONENT(TutorialObject, BaseBehaviour, TutorialTarget)
    REFLECT(name, initOnAwake)

protected:
    void OnAwake() override { Init(); }

private:
    std::string name;
    bool initOnAwake = true;
};

}
