#include "farm/objects/buildings/BuildingBlockerView.h"
#include "engine/render/Particles.h"
#include "farm/objects/buildings/BuildingGraphics.h"
#include "farm/world/terrain/CameraController.h"
#include "farm/world/terrain/TerrainGrid.h"
#include "sound/AudioManager.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

namespace {
constexpr float zoom = 70, flightTime = 1, lift = 5;
constexpr float effectHeight = 12, effectLead = 0.5f;  // seconds before the brambles go
}

void BuildingBlockerView::Unlock(Callback<> onComplete) {
    const Engine::Vec3 target = grid->BuildingGridToWorld(Info().Position + Size() / 2, false);
    cameraController->LockCamera(target, cameraController->object().LocalAngles(), zoom, flightTime,
        {this, [this, target, onComplete] { Clear(target, onComplete); }}, lift, false);
}

void BuildingBlockerView::Clear(Engine::Vec3 target, const Callback<>& onComplete) {
    isClickable = false;
    Engine::Ptr<Engine::SceneObject> effect = pool->Get("UnblockingZone");
    PlayFx(*effect, target);
    DoAfterDelay(effectLead, [this, effect, onComplete] {
        audio->PlaySound("farm_clear_blocker");
        Callback<> gone{this, [this, effect, onComplete] {
                            onComplete();
                            if (effect)
                                pool->Put(*effect);
                        }};
        if (Graphics())
            Graphics()->PlayEvolutionOutAnimation(gone);
        else
            gone();
        OnAreaUnlockStarted();
    });
}

void BuildingBlockerView::PlayFx(Engine::SceneObject& fxParent, Engine::Vec3 position) {
    fxParent.SetWorldPosition(position + Engine::Vec3(0, effectHeight, 0));
    for (auto* particles : fxParent.GetComponentsInChildren<Engine::ParticleSystem>())
        particles->Play(false);
}

}
