/*
 * Declares the panel that leads into the adventure, and a narrow interface through which others
 * can ask only whether it is active.
 */
#pragma once
#include "events/EventEnterPanel.h"

namespace Bramblewick::Triggers {
class TriggerSystem;
}

namespace Bramblewick::Events {

// The way into the adventure at home, as lessons see it: Reference<GoToEventPanel>.
struct GoToEventPanel {
    virtual bool IsActive() const = 0;

protected:
    // Protected and not virtual, so the panel can't be deleted through this interface.
    ~GoToEventPanel() = default;
};

class GoToAdventurePanelBehaviour : public EventEnterPanel, public GoToEventPanel {
public:
    // The base is named explicitly, as a plain IsActive() would call this override again without
    // end.
    bool IsActive() const override { return EventEnterPanel::IsActive(); }
    COMPONENT(GoToAdventurePanelBehaviour, EventEnterPanel)
protected:
    void OnShown() override;

private:
    Engine::Dependency<Triggers::TriggerSystem> triggers{this};
};

}
