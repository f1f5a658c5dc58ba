#include "farm/view/FarmView.h"
#include "farm/view/ui/FarmPanel.h"
#include "sound/AudioManager.h"
#include "triggers/TriggerSystem.h"
#include "ui/EventInterceptionOverlay.h"
#include "ui/FarmViewEventQueue.h"

namespace Bramblewick::Farm {

void FarmView::OnStart() {
    panel->Init();
    queue->Init({generator.get()}, overlay.get());
    audio->PlayMusic("main_theme");
    triggers->SetBoolParameter(Triggers::TriggerBoolParameters::is_in_farm, true);
}

void FarmView::OnDestroy() {
    if (queue)
        queue->Dispose();
}

}
