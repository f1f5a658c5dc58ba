#include "events/EventWindow.h"
#include "events/EventsController.h"
#include "events/TimeLeft.h"

namespace Bramblewick::Events {

void EventWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    events->OnEventsUpdated.Remove(this);
    events->OnEventsUpdated.Add(this, [this] {
        if (!events->HasActiveEvents({eventName}))
            Cancel();
    });
}

void EventWindow::UpdateMe() {
    auto timer = events->GetCurrentEventTimer(eventName);
    indicator->SetText(timer ? TimeToEnd(world(), timer) : TimeLeft(world(), events->GetNextEventTimer()));
}

void EventWindow::Close(const Callback<>& onClose) {
    events->OnEventsUpdated.Remove(this);
    WindowBehaviour::Close(onClose);
}

void NoActiveEventWindow::UpdateMe() {
    if (!IsBusy() && events->IsEventModeAvailable({EventName::Adventure})) {
        Cancel();
        return events->ShowEventEnterWindow(EventName::Adventure);
    }
    auto next = events->GetNextEventTimer();
    timerBack->SetActive(bool(next));
    unknown->SetActive(!next);
    timeIndicator->SetText(TimeLeft(world(), next));
}

}
