#include "ui/StepsAside.h"
#include "engine/ui/RectLayout.h"
#include "ui/UiManager.h"

namespace Bramblewick {

void StepsAside::OnAwake() {
    home = object().rect()->anchoredPosition;
    if (uiManager->HasActiveDialogs())
        object().rect()->anchoredPosition = home + by;
    uiManager->onDialogShowingStarted.Add(this, [this] { Slide(home + by); });
    uiManager->onAllDialogsClosed.Add(this, [this] { Slide(home); });
    uiManager->onCovered.Add(this, [this] {  // at once: a message stands over a picture of what it finds
        motion.Complete();
        Engine::LayoutRect(object());
    });
}

void StepsAside::Slide(Engine::Vec2 to) {
    motion.Kill();
    motion = Engine::Tween::AnchoredMove(object(), to, 0.3f).RealTime();
}

}
