#include "ui/DialogManager.h"
#include "services/sdk/PlatformDialog.h"

namespace Bramblewick {

void DialogManager::Show() {
    ++holders;
    overlap->SetActive(true);
}

void DialogManager::Hide() {
    if (holders > 0)
        --holders;
    overlap->SetActive(holders > 0);
}

// A question of the device brings its own dusk, and leaves the windows below it open: they would look out behind it.
void DialogManager::OnUpdate() {
    if (dusk)  // not where windows stand above that, too
        dusk->alpha = windows->alpha = device && device->IsShown() ? 0 : 1;
}

}
