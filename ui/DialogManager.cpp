#include "ui/DialogManager.h"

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

void DialogManager::SetCovered(bool covered) { dusk->alpha = windows->alpha = covered ? 0 : 1; }

}
