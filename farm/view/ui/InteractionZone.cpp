#include "farm/view/ui/InteractionZone.h"

namespace Bramblewick::Farm::UI {

static constexpr double patience = 1;  // seconds without a move

void InteractionZone::Reset() {
    currentPointer = nullptr;
    distance = time = 0;
}

void InteractionZone::OnPointerEnter(Engine::PointerEvent& event) {
    if (currentPointer)
        return;
    currentPointer = &event;
    lastScreenPos = event.position;
    lastActionTime = world().scheduler.RealNow();
}

void InteractionZone::OnPointerExit(Engine::PointerEvent& event) {
    if (currentPointer == &event)
        currentPointer = nullptr;
}

void InteractionZone::OnUpdate() {
    if (!IsInteractable || !currentPointer)
        return;
    const float moved = glm::distance(currentPointer->position, lastScreenPos);
    lastScreenPos = currentPointer->position;
    const double now = world().scheduler.RealNow();
    if (moved > 0) {
        Value() += mode == Mode::DISTANCE ? moved : world().scheduler.DeltaTime();
        lastActionTime = now;
        InteractionProgress(targetValue > 0 ? Value() / targetValue : 1);
        if (Value() > targetValue)
            return Finish();
    }
    if (now - lastActionTime > patience)
        Finish();
}

void InteractionZone::Finish() {
    currentPointer = nullptr;
    InteractionFinished(Value() > targetValue);
}

}
