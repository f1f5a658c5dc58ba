#include "events/EventEnterPanel.h"
#include "events/EventsController.h"
#include "events/TimeLeft.h"

namespace Bramblewick::Events {

void EventEnterPanel::OnStart() {
    height = object().rect()->sizeDelta.y;
    root->GetComponentInChildren<Engine::Button>()->onClick.Add(
        this, [this] { events->ShowEventEnterWindow(eventName); });
    events->OnEventsUpdated.Add(this, [this] { Show(); });
    Show();
}

bool EventEnterPanel::CanShow() const { return events->IsEventModeAvailable({eventName}); }

void EventEnterPanel::SetVisible(bool visible) {
    isActive = visible && CanShow();
    root->SetActive(isActive);
    object().rect()->sizeDelta.y = isActive ? height : 0;
    if (isActive)
        OnShown();
}

void EventEnterPanel::OnUpdate() {
    if (isActive)
        indicator->SetText(TimeToEnd(world(), events->GetCurrentEventTimer(eventName)));
}

}
