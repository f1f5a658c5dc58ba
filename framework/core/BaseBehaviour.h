#pragma once
#include "engine/scene/SceneManager.h"
#include "framework/core/Names.h"

namespace Lodestar {

class LodestarBehaviour : public Engine::Component {
public:
    COMPONENT(LodestarBehaviour, Engine::Component)
    virtual void BuildUp();  // fills the Dependency fields again
};

}

namespace Bramblewick {

// Base of the game's components. The engine fills all their fields before OnAwake: Dependency, Reference, Child and
// so on.
class BaseBehaviour : public Lodestar::LodestarBehaviour {
public:
    COMPONENT(BaseBehaviour, Lodestar::LodestarBehaviour)
    void BuildUp() override;  // fills all fields again, for children that were added later
    void ResolveComponents() { BindFields(); }

    // Run when the component is enabled and disabled, in turns. Overrides call the base, here and of OnEnable.
    virtual void SubscribeToEvents() { isSubscribeToEvents = true; }
    virtual void UnsubscribeFromEvents() { isSubscribeToEvents = false; }
    void OnEnable() override {
        if (!isSubscribeToEvents)
            SubscribeToEvents();
    }
    void OnDisable() override {
        if (isSubscribeToEvents)
            UnsubscribeFromEvents();
    }

    // New objects take their own local placement under the parent.
    Engine::SceneObject* InstantiateContainer(Engine::SceneObject* parent, std::string name);
    Engine::SceneObject* InstantiateUIContainer(
        Engine::SceneObject* parent, std::string name);  // fills the parent's rectangle
    // A clone named as given, else as its template; without a template one line in the log and nullptr.
    Engine::SceneObject* InstantiateSceneObject(
        const Engine::Template* source, Engine::SceneObject* parent = nullptr, std::string_view name = {});
    Engine::SceneObject* InstantiateSceneObject(
        const Engine::SceneObject* source, Engine::SceneObject* parent = nullptr, std::string_view name = {});
    template <class T, class Source>
    T* Instantiate(const Source* source, Engine::SceneObject* parent = nullptr, std::string_view name = {}) {
        auto clone = InstantiateSceneObject(source, parent, name);
        return clone ? clone->template GetComponent<T>() : nullptr;
    }

private:
    bool isSubscribeToEvents = false;
};

}
