#pragma once
#include "engine/ui/Widgets.h"
#include "ui/WindowBehaviour.h"

namespace Bramblewick::Events {

// Plays the film that explains a level of the adventure. Its data is a Tutorial::AnimatedTutorial.
class AnimatedTutorialWindow : public WindowBehaviour {
public:
    void Initialize(const std::any& data) override;
    std::any ExampleData() const override;
    COMPONENT(AnimatedTutorialWindow, WindowBehaviour)
    REFLECT(title, tutorialContainer)
private:
    Engine::Link<Engine::Text> title{this};
    Engine::Link<Engine::SceneObject> tutorialContainer{this};
    Engine::Ptr<Engine::SceneObject> film;
};

}
