#pragma once
#include "tutorial/farm/FarmBlock.h"

namespace Bramblewick {
struct RegisterNotificationService;
namespace Events {
struct GoToEventPanel;
}
namespace Farm {
class FarmViewAnimalsHandler;
namespace AnimalCollection {
class AnimalCollectionController;
}
namespace DailyBonus {
struct DailyBonusCalendar;
}
namespace Camera {
class CameraController;
}
namespace MapObjects::Animals {
class AnimalView;
}
namespace UI {
class AccessoryPanel;
}
}
}

// Single things at home, each shown when the player first meets it.
namespace Bramblewick::Tutorial {

// After the first present of the calendar: reminders of the next ones.
class CalendarWindowBlock : public FarmBlock {
    void InitImpl() override;
    Dependency<Farm::DailyBonus::DailyBonusCalendar> calendar{this};
    Dependency<RegisterNotificationService> notificationService{this};
};

// The first thing to wear costs nothing.
class FreeAccessoryBlock : public FarmBlock {
    void InitImpl() override;
    void ShowAccessoryButton(const Callback<>& dispose);
    Reference<Farm::UI::AccessoryPanel> accessoryPanel{this};
};

// A dressed animal can get something else to wear.
class AnimalAccessoryChangeBlock : public FarmBlock {
    void InitImpl() override;
    void CheckTriggersImpl() override;
    Farm::MapObjects::Animals::AnimalView* TargetAnimal() const;
    bool WasAccessoryPurchased() const;
    void ShowAnimal(const std::string& text, const Callback<>& dispose);
    void OnCameraCenteredOnAnimal(const std::string& text, const Callback<>& dispose);
    void CleanUp() override;
    Engine::Ptr<Farm::MapObjects::Animals::AnimalView> waiting;  // stands still until it is touched
    Reference<Farm::FarmViewAnimalsHandler> animals{this};
    Reference<Farm::Camera::CameraController> camera{this};
};

// The way into a live event.
class EventEnterBlock : public FarmBlock {
    void InitImpl() override;
    bool IsOpen() const;
    Reference<Events::GoToEventPanel> eventPanel{this};
};

// The book of grown animals.
class AnimalCollectionBlock : public FarmBlock {
    void InitImpl() override;
    void CheckTriggersImpl() override;
    Engine::SceneObject* InBook(bool icons) const;
    Dependency<Farm::AnimalCollection::AnimalCollectionController> controller{this};
};

}
