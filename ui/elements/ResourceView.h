#pragma once
#include "engine/anim/Animator.h"
#include "engine/input/Pointer.h"
#include "engine/render/Particles.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/SceneObjectPool.h"

namespace Bramblewick {

class CoinInputHandler;

// Something to collect: it jumps out, waits for a touch, and goes back to its pool when it has been picked up.
class ResourceView : public BaseBehaviour,
                     public Engine::StateReporter::IStateEnterHandler,
                     public Engine::StateReporter::IStateExitHandler {
public:
    Engine::Event<> CompleteJumping;  // one of the states "Jump1" to "Jump4" has ended
    Engine::Link<Engine::Animator> animator{this};
    std::vector<Engine::Link<Engine::ParticleSystem>> particles;
    Engine::Link<Engine::SceneObject> curObject{this};  // the coin itself
    int Value = 0;
    bool isReady = true;  // may be picked up
    std::function<void()> pickUp, onCompleteJumping;

    Engine::Vec3 Position() const { return curObject ? curObject->WorldPosition() : object().WorldPosition(); }
    CoinInputHandler* Input() const;
    Engine::Bounds GetBounds() const;
    void RunPickAnimation();  // once
    void PlayEffect(int effectIndex);
    void OnStateEntered(int nameHash) override;  // only the last state reports it
    void OnStateExited(int nameHash) override;
    COMPONENT(ResourceView, BaseBehaviour, Engine::StateReporter::IStateEnterHandler,
        Engine::StateReporter::IStateExitHandler)
    REFLECT(animator, particles, curObject)
private:
    Engine::Routine Collect();
    Engine::Dependency<SceneObjectPool> objectPool{this};
};

// Collects it by a tap, by the finger moving over it, or by itself when it has landed at the screen's edge.
class CoinInputHandler : public BaseBehaviour,
                         public Engine::IPointerClick,
                         public Engine::IPointerEnter,
                         public Engine::IBeginDrag,
                         public Engine::IDrag {
public:
    Engine::Event<ResourceView*, std::optional<Engine::Vec3>> OnClick;  // and where it was touched
    void CheckClick() { Take({}); }
    void OnPointerClick(Engine::PointerEvent& event) override { Take(event.hit.worldPoint); }
    void OnPointerEnter(Engine::PointerEvent&) override { Take(object().WorldPosition()); }
    void OnBeginDrag(Engine::PointerEvent& event) override { dragLastPos = event.position; }
    void OnDrag(Engine::PointerEvent& event) override;
    COMPONENT(CoinInputHandler, BaseBehaviour, Engine::IPointerClick, Engine::IPointerEnter, Engine::IBeginDrag,
        Engine::IDrag)
protected:
    void OnAwake() override;
    void OnEnable() override {
        BaseBehaviour::OnEnable();
        taken = isCompleteJumping = false;
    }
    void OnLateUpdate() override;

private:
    void Take(std::optional<Engine::Vec3> position);  // once
    ResourceView* view = nullptr;
    Engine::Vec2 dragLastPos{0};
    bool taken = false, isCompleteJumping = false;
};

}
