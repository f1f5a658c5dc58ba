/*
 * Runs the animators of one world and hands out their controllers and state behaviours. Step
 * advances them by frame time on the world's tweens event, counting in `moved`; OnLateFrame goes
 * on from that index, advances newcomers by 0 and then compacts the list. Remove only blanks a
 * slot, so indexes stay good while either loop is running. Controllers and behaviours that can't
 * be made are reported in the journal and come back as nullptr.
 */
#include "engine/anim/Animators.h"
#include "engine/anim/Tweens.h"
#include "engine/assets/Assets.h"

namespace Engine {

Animators& Animators::Of(const Object& object) {
    auto& world = object.world();
    if (auto* known = world.FindService<Animators>())
        return *known;
    Tweens::Of(object);  // these move first
    return world.AddService(std::make_unique<Animators>(world));
}

Animators::Animators(World& world) {
    SetWorld(world);
    makers["StateReporter"] = {&TypeOf<StateReporter>(),
        []() -> std::unique_ptr<StateBehaviour> { return std::make_unique<StateReporter>(); },
        [](StateBehaviour* b) -> void* { return static_cast<StateReporter*>(b); }};
    world.onTweens.Add(this, [this] { Step(); });
}

void AnimationModule(World& world) {
    world.components.Add<Animator>();
    Animators::Of(world.journal);
}

void AddStateBehaviour(World& world, std::string_view name, const Type& type, std::unique_ptr<StateBehaviour> (*make)(),
    void* (*whole)(StateBehaviour*)) {
    Animators::Of(world.journal).makers[std::string(name)] = {&type, make, whole};
}

void Animators::Step() {
    auto& clock = world().scheduler;
    // The count is fixed before the loop, so an animator added during it waits for OnLateFrame:
    // with 3 at the start and one added, `moved` ends at 3 and the late pass takes index 3. Going
    // by index also survives the vector growing.
    const std::size_t count = active.size();
    for (moved = 0; moved < count; ++moved)
        if (auto* animator = active[moved])
            Guard(world(), "animator",
                [&] { animator->Advance(animator->realTime ? clock.RealDeltaTime() : clock.DeltaTime()); });
}

// What came since then, from a routine for instance, would be seen for one frame as its template has it.
void Animators::OnLateFrame() {
    for (; moved < active.size(); ++moved)
        if (auto* animator = active[moved])
            Guard(world(), "animator", [&] { animator->Advance(0); });
    std::erase(active, nullptr);
}

std::shared_ptr<const AnimatorController> Animators::Find(const std::string& name) {
    if (auto known = controllers.find(name); known != controllers.end())
        return known->second;
    // This puts nullptr into the map before the file is read. A chain of bases that leads back
    // here finds that entry and fails instead of recursing without end. After a failure nullptr
    // stays, so the file isn't read again. The reference holds during the recursion because map
    // nodes don't move.
    auto& known = controllers[name];
    try {
        auto* assets = world().FindService<Assets>();
        auto path = "animators/" + name + ".json";
        auto text = assets ? assets->ReadText(path) : std::nullopt;
        if (!text)
            throw std::runtime_error("There is no animator " + name);
        auto file = Json::Parse(*text, path);
        auto* base = file.Find("base");
        std::shared_ptr<const AnimatorController> from;
        if (base && !(from = Find(base->text)))
            throw std::runtime_error(path + ": its base " + base->text + " can't be used");
        known = AnimatorController::Parse(*text, path, from.get());
    } catch (const std::exception& error) {
        world().journal.Write(Severity::Error, error.what());
    }
    return known;
}

std::unique_ptr<StateBehaviour> Animators::MakeBehaviour(
    const std::string& name, const Json& members, const std::string& source) {
    try {
        auto maker = makers.find(name);
        if (maker == makers.end())
            throw std::runtime_error("there is no state behaviour of this name");
        auto made = maker->second.make();
        made->SetWorld(world());
        JsonOptions options;
        options.strict = true;
        // ReadInto writes through a bare void*, so the maker's `type` and `whole` must belong to
        // the same class. Strict reading sends misfits to the catch below.
        members.ReadInto(*maker->second.type, maker->second.whole(made.get()), options);
        if (world().injector)
            world().injector->BuildUp(*made);
        return made;
    } catch (const std::exception& error) {
        world().journal.Write(Severity::Error, source + ": " + name + ": " + error.what());
        return nullptr;
    }
}

}
