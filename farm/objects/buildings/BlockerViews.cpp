#include "farm/objects/buildings/BlockerViews.h"
#include "engine/anim/Tween.h"
#include "engine/render/Particles.h"
#include "farm/objects/buildings/BuildingBlockerView.h"
#include "triggers/TriggerSystem.h"
#include "ui/elements/EffectPlayers.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

namespace {
constexpr float flowerDelay = 0.5f, flowerTime = 1;  // seconds
}

void BlockerFlowerView::Tint(Engine::Color color) {
    if (blockerFlower)
        blockerFlower->Tweak([color](auto& block) { block.SetColor("_Color", color); });
}

void BlockerFlowerView::OnEnable() {
    BaseBehaviour::OnEnable();
    auto* flower = blockerFlowerName.empty() ? nullptr : world().scenes.Find(blockerFlowerName);
    blockerFlower = flower ? flower->GetComponent<Engine::Renderer>() : nullptr;
    Tint(shadowColor);
}

void BlockerFlowerView::OnStart() {
    blockerView = object().GetComponentInParent<BuildingBlockerView>();
    if (!blockerView)
        return;
    blockerView->OnAreaUnlockStarted.Add(this, [this] {
        Engine::Tween::Value(this, 0, 1, flowerTime, [this](float t) {
            Engine::Color color;
            color.r = std::lerp(shadowColor.r, simpleColor.r, t);
            color.g = std::lerp(shadowColor.g, simpleColor.g, t);
            color.b = std::lerp(shadowColor.b, simpleColor.b, t);
            color.a = std::lerp(shadowColor.a, simpleColor.a, t);
            Tint(color);
        }).Delayed(flowerDelay);
    });
}

void BlockerFlowerView::OnDisable() {
    Tint(simpleColor);
    if (blockerView)
        blockerView->OnAreaUnlockStarted.Remove(this);
    BaseBehaviour::OnDisable();
}

void BlockerFogView::ChangeFogPosition() {
    const bool isOver = triggers->IsBlockFinished("tutorial_game_start");
    fog->SetWorldPosition(object().ToWorld(isOver ? secondPosition : firstPosition));
    if (additiveFog)
        additiveFog->SetActive(!isOver);
}

void ClearableBuildingEffects::PlayClearParticles() {
    auto* particles = clearParticleSystem.get();
    if (!particles)
        return;
    particles->object().SetParent(nullptr, true);
    particles->object().AddComponent<DestroyAfterDelay>()->Activate(particles->settings.duration);
    particles->Clear();
    particles->settings.loop = false;
    particles->Play();
}

}
