#include "engine/scene/World.h"
#include "engine/scene/SceneManager.h"

namespace Engine {

static thread_local World* current = nullptr;

WorldScope::WorldScope(World& world) : before(std::exchange(current, &world)) {}
WorldScope::~WorldScope() { current = before; }
World* WorldScope::Current() { return current; }

World::World() : ownScenes(std::make_unique<SceneManager>(*this)), scenes(*ownScenes) {
    journal.SetWorld(*this);
    if (!current)
        current = this;
}

World::~World() {
    auto before = current == this ? nullptr : current;
    current = this;
    Raise(*this, "onStop", onStop);
    scenes.DestroyAll();
    for (auto i = services.size(); i--;)
        services[i].object->End();  // nobody calls anybody from here on
    while (!services.empty())
        services.pop_back();
    current = before;
}

void* World::FindService(Key type) const {
    for (auto& service : services)
        if (service.type == type)
            return service.typed;
    return nullptr;
}

void World::Step(double seconds) {
    WorldScope scope(*this);
    scheduler.BeginFrame(seconds);
    for (std::size_t i = 0; i < services.size(); ++i)
        Guard(*this, "OnFrame", [&] { services[i].object->OnFrame(); });
    scenes.ActivateLoaded();
    for (int steps = scheduler.TakeFixedSteps(); steps > 0; --steps) {
        scenes.FixedUpdate();
        scheduler.RunFixed();
    }
    scenes.Update();
    Raise(*this, "onTweens", onTweens);  // first: who waited for a motion finds it at its end
    scheduler.RunDue();
    scenes.LateUpdate();
    for (std::size_t i = 0; i < services.size(); ++i)
        Guard(*this, "OnLateFrame", [&] { services[i].object->OnLateFrame(); });
    Raise(*this, "onLayout", onLayout);
    Raise(*this, "onDraw", onDraw);
    scheduler.RunEndOfFrame();
    scenes.DestroyEnded();
}

}
