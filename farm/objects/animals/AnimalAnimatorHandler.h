#pragma once
#include "engine/anim/Animator.h"
#include "farm/objects/animals/AnimalGraphics.h"

namespace Bramblewick {
class AnimationObjectCreator;
}

namespace Bramblewick::Farm::Animals {

// Shows a thing of its own, such as a bowl, while its animal plays one state. Beside the AnimationObjectCreator that
// knows the thing. Its animator has a state for coming and one for going, with a trigger "Hide".
class AnimalAnimatorHandler : public BaseBehaviour,
                              public Engine::StateReporter::IStateEnterHandler,
                              public Engine::StateReporter::IStateExitHandler,
                              public Engine::StateReporter::IStateFinishedHandler,
                              public MapObjects::Animals::AnimalFadeInHandler,
                              public MapObjects::Animals::AnimalFadeOutHandler {
public:
    std::string stateName;  // of the animal
    std::string objectShowStateName = "Show", objectHideStateName = "Hide";

    void OnStateEntered(int nameHash) override;
    void OnStateExited(int nameHash) override;
    void OnStateFinished(int nameHash) override;
    void OnAnimalFadingIn(bool instantly) override;
    void OnAnimalFadingOut(bool instantly) override;

    COMPONENT(AnimalAnimatorHandler, BaseBehaviour, Engine::StateReporter::IStateEnterHandler,
        Engine::StateReporter::IStateExitHandler, Engine::StateReporter::IStateFinishedHandler,
        MapObjects::Animals::AnimalFadeInHandler, MapObjects::Animals::AnimalFadeOutHandler)
    REFLECT(stateName, objectShowStateName, objectHideStateName)
protected:
    void OnAwake() override;
    bool IsShown() const;
    void Remove();

private:
    void SetLayer(const char* layer);
    Engine::Ptr<AnimationObjectCreator> objectCreator;
    bool isFinished = false;  // the animal has played its state to the end
};

// The thing goes as soon as it has come: it is eaten up.
class PigAnimatorHandler : public AnimalAnimatorHandler {
public:
    void OnStateExited(int nameHash) override;
    COMPONENT(PigAnimatorHandler, AnimalAnimatorHandler)
};

}
