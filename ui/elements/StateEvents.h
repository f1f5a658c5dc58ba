/*
 * Two ways to carry an animator's state events further than its own object. Both components sit
 * beside the animator and implement the three handler interfaces. The broadcaster looks for the
 * same interfaces on other objects and calls them; the notifier fires events instead, for code
 * that has no component to be called.
 */
#pragma once
#include "engine/anim/Animator.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

// What an animator reports of its states, for others than the components beside it.
namespace Bramblewick {

using Engine::StateReporter;

// To the components of other objects.
class StateReporterEventBroadcaster : public Engine::Component,
                                      public StateReporter::IStateEnterHandler,
                                      public StateReporter::IStateExitHandler,
                                      public StateReporter::IStateFinishedHandler {
public:
    // The object this component sits on must not be among them: the broadcaster would find itself
    // as a handler and call itself without end.
    std::vector<Engine::Link<Engine::SceneObject>> objectsBroadcastTo;  // set by the template
    // Adding an object twice, or one the template already names, changes nothing, so it is told
    // once per event.
    void AddObjectBroadcastTo(Engine::SceneObject& object);
    void RemoveObjectBroadcastTo(const Engine::SceneObject& object);  // one that was added
    void OnStateEntered(int nameHash) override;
    void OnStateExited(int nameHash) override;
    void OnStateFinished(int nameHash) override;
    COMPONENT(StateReporterEventBroadcaster, Engine::Component, StateReporter::IStateEnterHandler,
        StateReporter::IStateExitHandler, StateReporter::IStateFinishedHandler)
    REFLECT(objectsBroadcastTo)
private:
    // The type of the method pointer decides which interface is looked for.
    template <class T> void Tell(void (T::*call)(int), int nameHash);
    // An object that has ended leaves an empty entry here, which Tell passes over.
    std::vector<Engine::Ptr<Engine::SceneObject>> added;
};

// To whoever subscribes.
class StateReporterEventNotifier : public Engine::Component,
                                   public StateReporter::IStateEnterHandler,
                                   public StateReporter::IStateExitHandler,
                                   public StateReporter::IStateFinishedHandler {
public:
    // Subscribers use these; the similarly named methods below are the animator's way in and fire
    // them.
    Engine::Event<int> OnStateEnter, OnStateExit, OnStateFinish;  // with the hash of the state's name
    void OnStateEntered(int nameHash) override { OnStateEnter(nameHash); }
    void OnStateExited(int nameHash) override { OnStateExit(nameHash); }
    void OnStateFinished(int nameHash) override { OnStateFinish(nameHash); }
    COMPONENT(StateReporterEventNotifier, Engine::Component, StateReporter::IStateEnterHandler,
        StateReporter::IStateExitHandler, StateReporter::IStateFinishedHandler)
};

}
