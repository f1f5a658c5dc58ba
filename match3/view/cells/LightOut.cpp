#include "match3/view/cells/LightOut.h"

namespace Bramblewick {

void LightOut::OnAwake() {
    startValue = value;
    if (value != 0)
        Apply();
}

void LightOut::Apply() {
    if (value == lastValue)
        return;
    renderer->Tweak([&](Engine::PropertyBlock& p) { p.SetFloat(BrightPropName, value); });
    if (value == 0)
        renderer->order -= additionalOrderInLayer;
    else if (lastValue == 0)
        renderer->order += additionalOrderInLayer;
    lastValue = value;
}

}
