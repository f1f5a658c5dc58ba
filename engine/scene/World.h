#pragma once
#include "engine/base/Event.h"
#include "engine/base/Journal.h"
#include "engine/base/Json.h"
#include "engine/base/Random.h"
#include "engine/scene/ComponentType.h"
#include "engine/time/Scheduler.h"
#include <typeinfo>

namespace Engine {

class SceneManager;
class SceneObject;

// Fills the Dependency fields of components and of objects made by hand; the framework's container does it.
struct Injector {
    virtual void BuildUp(Object& object) = 0;

protected:
    ~Injector() = default;
};

// The rooms that a world may have besides: picture, sound, input, assets, console, path finding. Each is an Object
// that is made at the start or when first asked for, found by its type, stepped in a fixed order, and ended in reverse.
struct Service : Object {
    virtual void OnFrame() {}  // see World::Step for when
    virtual void OnLateFrame() {}
};

// All that a running game has hangs on its world. Nothing is static; a test makes a fresh one.
class World {
    std::unique_ptr<SceneManager> ownScenes;

public:
    World();
    ~World();  // onStop first, then scenes, then services

    Journal journal;
    Scheduler scheduler{*this};
    Random random;
    Records records;            // what data may name in "$type"
    ComponentTypes components;  // what scenes and templates may name
    Injector* injector = nullptr;
    SceneManager& scenes;

    // The application's own life, told by the host or a test.
    Event<bool> onFocus, onPause;
    Event<> onQuit, onStop;
    bool quitRequested = false;
    void Quit() { quitRequested = true; }
    std::string dataFolder;             // where saves live; set by the host or a test, with no slash at its end
    std::string assetFolder;            // the built-in content, read only
    std::string systemLanguage = "en";  // of the device, as two letters

    template <class T> T& AddService(std::unique_ptr<T> service) {
        T& added = *service;
        service->SetWorld(*this);
        services.push_back({&typeId<T>, std::move(service), &added});
        return added;
    }
    // nullptr when absent.
    template <class T> T* FindService() const { return static_cast<T*>(FindService(&typeId<T>)); }

    // An object made by hand, with its fields filled and OnInjected run.
    template <class T, class... A> std::unique_ptr<T> Make(A&&... arguments) {
        auto made = std::make_unique<T>(std::forward<A>(arguments)...);
        made->SetWorld(*this);
        if (injector)
            injector->BuildUp(*made);
        return made;
    }

    // One frame: services' OnFrame (input, answers from the network) - a loaded scene wakes - fixed updates - updates -
    // onTweens - routines - late updates - services' OnLateFrame - onLayout - onDraw - end-of-frame routines -
    // destruction. New components start before the first of their updates.
    void Step(double seconds);
    Event<> onTweens, onLayout, onDraw;  // the points of the frame at which the rooms of motion and picture act

private:
    void* FindService(Key type) const;
    struct Held {
        Key type;
        std::unique_ptr<Service> object;
        void* typed;
    };
    std::vector<Held> services;  // by index: one may add another while it is called
};

// The world whose code runs on this thread; only what has no object to ask, the log and the checks, looks here.
// World::Step sets it, and the first world of a thread stands there from its making to its end, so that most tests need
// no scope.
class WorldScope {
public:
    explicit WorldScope(World& world);
    ~WorldScope();
    WorldScope(const WorldScope&) = delete;
    static World* Current();  // nullptr: none
private:
    World* before;
};

// Runs a call from the engine into the game: what it throws is logged with its origin, and the loop goes on.
template <class F> void Guard(World& world, const char* where, F&& call) {
    try {
        call();
    } catch (...) {
        world.journal.Exception(where, std::current_exception());
    }
}

// The same for each handler of an event that the engine raises.
template <class... A>
void Raise(World& world, const char* where, const Event<A...>& event, const std::type_identity_t<A>&... arguments) {
    event.Each([&](auto& call) { Guard(world, where, [&] { call(arguments...); }); });
}

}
