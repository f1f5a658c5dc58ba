#include "ui/StepsAside.h"
#include "engine/ui/RectLayout.h"
#include "ui/UiManager.h"

namespace Bramblewick {

void StepsAside::OnAwake() {
    home = object().rect()->anchoredPosition;
    if (uiManager->HasActiveDialogs())
        object().rect()->anchoredPosition = home + by;
    uiManager->onDialogShowingStarted.Add(this, [this] {
        Slide(home + by);
        if (atOnce)
            Arrive();
    });
    uiManager->onAllDialogsClosed.Add(this, [this] { Slide(home); });
    uiManager->onCovered.Add(this, [this] { Arrive(); });  // a message stands over a picture of what it finds
}

void StepsAside::Slide(Engine::Vec2 to) {
    motion.Kill();
    motion = Engine::Tween::AnchoredMove(object(), to, 0.3f).RealTime();
}

void StepsAside::Arrive() {
    motion.Complete();
    Engine::LayoutRect(object());
}

}
