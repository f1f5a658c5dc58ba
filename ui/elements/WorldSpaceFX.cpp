#include "ui/elements/WorldSpaceFX.h"
#include "framework/core/Check.h"
#include "framework/core/Core.h"
#include "framework/core/Tools.h"

namespace Bramblewick {

using namespace Engine;

const Template* ParticlesDB::Get(std::string_view key) const {
    for (auto& element : elements)
        if (element.key == key)
            return world().scenes.FindTemplate(element.sceneObject);
    Log::Warning("There is no template with {0} key", key);
    return nullptr;
}

void WorldSpaceFX::Init() {
    auto& core = *world().FindService<Core>();
    core.Init();
    auto& effects = core.DiContainer().Resolve<ParticlesDB>();
    std::vector<SceneObject*> places;
    for (auto& child : object().children())
        places.push_back(child.get());
    for (auto* place : places) {
        auto* source = effects.Get(place->name);
        if (!source)
            continue;
        auto* clone = world().scenes.Instantiate(*source, place);
        clone->SetLocalPosition(Vec3(0));
        Tools::SetLayerRecursively(*clone, place->layer);  // seen with its place
        auto* emitter = clone->GetComponent<ParticleSystem>();
        Check::NotNull(emitter, "Effect {0} has no particle system", place->name);
        particleSystems[place->name] = emitter;
        clone->SetActive(false);
    }
}

ParticleSystem* WorldSpaceFX::GetEmitter(std::string_view key) const {
    auto found = particleSystems.find(key);
    if (found != particleSystems.end() && found->second)
        return found->second.get();
    Log::Warning("There are no particles with key {0}", key);
    return nullptr;
}

void WorldSpaceFX::Play(std::string_view key) {
    if (auto* emitter = GetEmitter(key)) {
        emitter->object().SetActive(true);
        emitter->Play();
    }
}

void WorldSpaceFX::Play(std::string_view key, float duration) {
    if (auto* emitter = GetEmitter(key))
        StartRoutine(PlayFor(emitter, duration));
}

Routine WorldSpaceFX::PlayFor(Ptr<ParticleSystem> emitter, float duration) {
    emitter->object().SetActive(true);
    emitter->Play();
    if (duration > 0)
        co_await Seconds{duration};
    else
        co_await NextFrame{};
    if (!emitter)
        co_return;
    emitter->Stop();
    emitter->object().SetActive(false);
}

void WorldSpaceFX::Emit(std::string_view key, int count) {
    if (auto* emitter = GetEmitter(key)) {
        emitter->object().SetActive(true);
        emitter->Emit(count);
    }
}

void WorldSpaceFX::Stop(std::string_view key) {
    if (auto* emitter = GetEmitter(key)) {
        emitter->Stop(true, true);
        emitter->object().SetActive(false);
    }
}

void WorldSpaceFX::PlayAtPosition(std::string_view key, Vec3 position) {
    auto* emitter = GetEmitter(key);
    if (!emitter)
        return;
    emitter->object().SetActive(true);
    emitter->object().SetWorldPosition(position);
    emitter->Play();
}

}
