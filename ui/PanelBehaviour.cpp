#include "ui/PanelBehaviour.h"

namespace Bramblewick {

void PanelBehaviour::OnAwake() { uiManager->RegisterPanel(panelName, *this); }

}
