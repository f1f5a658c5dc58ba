/*
 * Slides an object between its home and home + by when UiManager reports that dialogs begin or
 * have all closed. LeavePicture takes it out of one layout pass ahead of the slide.
 */
#include "ui/StepsAside.h"
#include "engine/ui/RectLayout.h"
#include "ui/UiManager.h"

namespace Bramblewick {

void StepsAside::OnAwake() {
    // Read before any move, since both ends of the slide are reckoned from it.
    home = object().rect()->anchoredPosition;
    if (uiManager->HasActiveDialogs())
        object().rect()->anchoredPosition = home + by;
    uiManager->onDialogShowingStarted.Add(this, [this] {
        Slide(home + by);
        if (atOnce)
            LeavePicture();
    });
    uiManager->onAllDialogsClosed.Add(this, [this] { Slide(home); });
    uiManager->onCovered.Add(this, [this] { LeavePicture(); });  // a message stands over a picture of what it finds
}

void StepsAside::Slide(Engine::Vec2 to) {
    motion.Kill();
    motion = Engine::Tween::AnchoredMove(object(), to, 0.3f).RealTime();
}

void StepsAside::LeavePicture() {
    const Engine::Vec2 seen = object().rect()->anchoredPosition;
    if (seen == home + by)
        return;
    // With home 0, by 100 and the object seen at 30, it is laid out at 100, then put back to 30
    // and slides from there.
    motion.Complete();
    Engine::LayoutRect(object());
    world().onLayout.Add(this, [this, seen] {  // the picture softens what the player still sees: there it slides
        world().onLayout.Remove(this);
        object().rect()->anchoredPosition = seen;
        Engine::LayoutRect(object());
        Slide(home + by);
    });
}

}
