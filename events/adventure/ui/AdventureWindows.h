/*
 * Declares three windows of the adventure, each of which fills its widgets in Initialize. The data
 * argument is only handed on to the base class; what they show comes from their dependencies. The
 * entry and finish windows choose texts and pictures by skin, while the rollback window needs the
 * progress alone.
 */
#pragma once
#include "events/adventure/ui/AdventureUISettings.h"
#include "events/EventWindow.h"

namespace Bramblewick {
class TextInitializer;
namespace Triggers {
class TriggerSystem;
}
}

namespace Bramblewick::Events {

class AdventureProgress;
struct AdventureShopInfo;

// Leads into the adventure. It goes with the event.
class GoToAdventureWindow : public EventWindow {
public:
    void Initialize(const std::any& data) override;
    // Tells the trigger system that a window has opened, once the base class has done its own
    // part.
    void Showed() override;
    COMPONENT(GoToAdventureWindow, EventWindow)
    REFLECT(text1, text2, title, image)

private:
    Engine::Link<TextInitializer> text1{this}, text2{this}, title{this};
    Engine::Link<Engine::Image> image{this};
    // The skin's entry is looked up at each Initialize and no pointer to it is kept.
    Engine::Dependency<AdventureUISettings> settings{this};
    Engine::Dependency<AdventureProgress> progress{this};
    // Tells whether animals are left, which decides the second text while the event isn't
    // finished.
    Engine::Dependency<AdventureShopInfo> shop{this};
    Engine::Dependency<Triggers::TriggerSystem> triggers{this};
};

// The player has won the last level.
class AdventureFinishWindow : public WindowBehaviour {
public:
    void Initialize(const std::any& data) override;
    COMPONENT(AdventureFinishWindow, WindowBehaviour)
    REFLECT(text1, text2, title, image)

private:
    Engine::Link<TextInitializer> text1{this}, text2{this}, title{this};
    Engine::Link<Engine::Image> image{this};
    Engine::Dependency<AdventureUISettings> settings{this};
    // Names the current skin, the key to the settings entry. GoToAdventureWindow inherits its own.
    Engine::Dependency<EventsController> events{this};
};

// Asks before a level is given up: it leads back to the checkpoint.
class AdventureProgressRollbackWindow : public WindowBehaviour {
public:
    void Initialize(const std::any& data) override;
    COMPONENT(AdventureProgressRollbackWindow, WindowBehaviour)
    REFLECT(text, level, checkpoint)

private:
    Engine::Link<TextInitializer> text{this};
    Engine::Link<Engine::Text> level{this}, checkpoint{this};  // on the picture's pointers
    Engine::Dependency<AdventureProgress> eventProgress{this};
};

}
