#pragma once
#include "engine/render/Particles.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/BaseSettingsAsset.h"

namespace Bramblewick {

// Templates of effects by key; the first of a key holds.
class ParticlesDB : public BaseSettingsAsset {
public:
    struct Element {
        std::string key, sceneObject;
        REFLECT(key, sceneObject)
        RENAMED(sceneObject, "template")
    };
    std::vector<Element> elements;
    REFLECT(elements)
    const Engine::Template* Get(std::string_view key) const;  // nullptr with a warning
};

// The effects of a view: each direct child of its object that is named like a key of the ParticlesDB is where that
// effect plays. The owner calls Init first.
class WorldSpaceFX : public Engine::Component {
public:
    void Init();
    void Play(std::string_view key);
    void Play(std::string_view key, float duration);  // then no new particles come
    void Emit(std::string_view key, int count);
    void Stop(std::string_view key);  // and clears it
    void PlayAtPosition(std::string_view key, Engine::Vec3 position);
    COMPONENT(WorldSpaceFX, Engine::Component)
private:
    Engine::ParticleSystem* GetEmitter(std::string_view key) const;  // switched on; nullptr with a warning
    Engine::Routine PlayFor(Engine::Ptr<Engine::ParticleSystem> emitter, float duration);
    std::map<std::string, Engine::Ptr<Engine::ParticleSystem>, std::less<>> particleSystems;
};

}
