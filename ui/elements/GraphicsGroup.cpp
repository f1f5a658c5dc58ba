#include "ui/elements/GraphicsGroup.h"

namespace Bramblewick {

void GraphicsGroup::OnLateUpdate() {
    for (auto& graphic : childGraphics)
        if (graphic)
            graphic->color = color;
}

void GraphicsGroupSimple::FindAllChildren() {
    childGraphics.clear();
    for (auto* graphic : object().GetComponentsInChildren<Engine::Graphic>())
        childGraphics.push_back({graphic, graphic->color});
}

void GraphicsGroupSimple::OnLateUpdate() {
    if (!shouldUpdateColor)
        return;
    for (auto& item : childGraphics)
        if (item.graphics)
            item.graphics->color = item.startColor * color;
}

}
