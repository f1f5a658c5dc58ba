#pragma once
#include "engine/input/Pointer.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick::Farm::UI {

// An area of the screen that is to be rubbed for so long or so far. It ends with a pause of a second, too.
class InteractionZone : public Engine::Component, public Engine::IPointerEnter, public Engine::IPointerExit {
public:
    enum class Mode { DISTANCE, TIME };
    Engine::Event<bool> InteractionFinished;   // true: it was enough
    Engine::Event<float> InteractionProgress;  // share of the target
    bool IsInteractable = true;
    Mode mode = Mode::DISTANCE;
    float targetValue = 0;  // pixels or seconds

    void SetActive(bool active) { object().SetActive(active); }
    void Reset();
    void OnPointerEnter(Engine::PointerEvent& event) override;
    void OnPointerExit(Engine::PointerEvent& event) override;
    COMPONENT(InteractionZone, Engine::Component, Engine::IPointerEnter, Engine::IPointerExit)
    REFLECT(mode, targetValue)
protected:
    void OnUpdate() override;
    void OnDisable() override { currentPointer = nullptr; }

private:
    float& Value() { return mode == Mode::DISTANCE ? distance : time; }
    void Finish();
    Engine::PointerEvent* currentPointer = nullptr;
    float distance = 0, time = 0;
    Engine::Vec2 lastScreenPos{0};
    double lastActionTime = 0;
};
ENUM(InteractionZone::Mode, DISTANCE, TIME)

}
