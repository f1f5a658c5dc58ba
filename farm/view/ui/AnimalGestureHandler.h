#pragma once
#include "engine/input/Pointer.h"
#include "framework/core/BaseBehaviour.h"

namespace Engine {
class Graphic;
}

namespace Bramblewick::Farm::UI {

// Makes taps, swipes and sideways drags of a finger on the area over an animal. Lengths are points.
class AnimalGestureHandler : public BaseBehaviour, public Engine::IPointerDown, public Engine::IPointerUp {
public:
    Engine::Event<> OnLeftSwipe, OnRightSwipe, OnDragStarted, OnDragEnded;
    Engine::Event<Engine::Vec2> OnTap;  // where on the screen
    Engine::Event<float> OnDrag;        // how far to the right of where it began

    void SetActive(bool active);  // off: presses go through, and a drag under way ends
    // What lies behind the area and what covers it: the first hit from the third on with such a component.
    static Engine::SceneObject* FindHandler(const std::vector<Engine::PointerHit>& hits, Engine::Key type);
    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent& event) override;
    COMPONENT(AnimalGestureHandler, BaseBehaviour, Engine::IPointerDown, Engine::IPointerUp)
protected:
    void OnUpdate() override;
    void OnDisable() override;

private:
    float Points(float pixels) const;
    void Forget();
    Engine::Self<Engine::Graphic> area{this};
    struct Press {
        Engine::PointerEvent* pointerData;  // the finger's own, renewed in each frame until it is lifted
        double dragStartTime;
    };
    std::vector<Press> presses;                // one may be a thumb that holds the phone
    Engine::PointerEvent* dragging = nullptr;  // the first that was pulled
};

}
