/*
 * Fills the adventure's windows when they are initialized. The first two windows look up the
 * running event's skin and let Dress put its texts and pictures over the template. The rollback
 * window has no skin and shows numbers from the progress object.
 */
#include "events/adventure/ui/AdventureWindows.h"
#include "events/adventure/AdventureProgress.h"
#include "events/adventure/AdventureShop.h"
#include "events/EventsController.h"
#include "text/TextInitializer.h"
#include "triggers/TriggerSystem.h"

namespace Bramblewick::Events {

static const AdventureUISettings::UISetting* SettingOfRunningEvent(
    const AdventureUISettings& settings, const EventsController& events) {
    return settings.GetSkinSettings(events.GetCurrentEventSkin(EventName::Adventure).value_or(""));
}

// An empty key leaves the text of the template untouched.
static void Dress(TextInitializer& text, const std::string& key) {
    if (!key.empty())
        text.Show(key);
}

static void Dress(Engine::Image& image, const Engine::SpriteRef& sprite) {
    if (!sprite.Name().empty())
        image.sprite = sprite;
}

void GoToAdventureWindow::Initialize(const std::any& data) {
    EventWindow::Initialize(data);
    // Without an entry for the skin the window keeps its template, and the shop isn't updated
    // either.
    if (auto* skin = SettingOfRunningEvent(*settings, *events)) {
        const bool isFinished = progress->IsEventFinished();  // the map has a window of its own for that
        // Comes before Animals() is read below, so that the choice of text sees the updated shop.
        shop->UpdateAll();
        Dress(*text1, isFinished ? skin->finishTextId1 : skin->startTextId1);
        // The finished state is tested first: with the event finished and no animals left, the
        // text is event_adventure_visit, not event_adventure_gifts.
        Dress(*text2,
            isFinished                    ? "event_adventure_visit"
                : shop->Animals().empty() ? "event_adventure_gifts"  // buttons buy nothing more
                                          : skin->startTextId2);
        Dress(*title, skin->TitleId);
        Dress(*image, skin->startSprite);
    }
}

void GoToAdventureWindow::Showed() {
    EventWindow::Showed();
    triggers->NotifyEventHappened(Triggers::TriggerEvents::event_window_opened);
}

void AdventureFinishWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    if (auto* skin = SettingOfRunningEvent(*settings, *events)) {
        Dress(*text1, skin->finishTextId1);
        Dress(*text2, skin->finishTextId2);
        Dress(*title, skin->TitleId);
        Dress(*image, skin->finishSprite);
    }
}

void AdventureProgressRollbackWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    // At level 12 with the nearest checkpoint at 10, the text and the checkpoint label both get
    // 10, and the level label gets 12.
    auto target = std::to_string(eventProgress->GetNearestCheckPoint());
    text->SetParameters({target});
    text->Fill();
    checkpoint->SetText(target);
    level->SetText(std::to_string(eventProgress->Level()));
}

}
