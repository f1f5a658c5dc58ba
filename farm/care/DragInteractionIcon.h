#pragma once
#include "farm/care/CareIcon.h"

namespace Engine {
class Animator;
class ParticleSystem;
class SpriteRenderer;
}

namespace Bramblewick::Interactions {

// Care with a tool: a comb or sponge that is drawn over the animal, or maracas that are shaken anywhere. Only the time
// counts in which the finger moves.
class DragInteractionIcon : public CareIcon,
                            public Engine::IPointerDown,
                            public Engine::IPointerUp,
                            public Engine::IBeginDrag,
                            public Engine::IDrag,
                            public Engine::IEndDrag {
public:
    float interactionObjectRotation = 0;  // degrees, while the tool is used
    std::string additiveParticlesName;    // of the animal, at one of its slots NAME_slot

    void Init(float lengthInSeconds, float progressSoFar);
    void Deactivate() override;
    void OnTap() override;  // the tool goes to the animal and back: who only taps it sees what to do

    void OnPointerDown(Engine::PointerEvent&) override {}  // a thumb may only hold the phone
    void OnPointerUp(Engine::PointerEvent& event) override;
    void OnBeginDrag(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;
    void OnEndDrag(Engine::PointerEvent& event) override;

    COMPONENT(DragInteractionIcon, CareIcon, Engine::IPointerDown, Engine::IPointerUp, Engine::IBeginDrag,
        Engine::IDrag, Engine::IEndDrag)
    REFLECT(interactionObjectRotation, additiveParticlesName)
protected:
    void OnUpdate() override;
    void OnBucketPlaced() override;

private:
    bool MovementCounts() const;
    void StopUsing();
    void PutToolBack(float seconds);
    void HoldTool();
    void RestTool();
    void Fade(float alpha);

    float interactionLength = 5, currentInteractionTime = 0, gap = 0;  // seconds; gap: since it was last moved
    bool isDragging = false;
    Engine::Vec2 lastDragPosition{0}, currentDragPosition{0};  // screen pixels
    Engine::Ptr<Engine::SceneObject> tool;                     // the bucket's child "Tool"
    Engine::Vec3 toolPlace{0};
    Engine::Ptr<Engine::SpriteRenderer> picture;  // of the tool
    Engine::Ptr<Engine::ParticleSystem> particles;
    Engine::Ptr<Engine::Animator> motion;  // of the tool: "Play" while it is used, "Stop"
    Engine::Tween fade;
};

}
