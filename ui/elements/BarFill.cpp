/*
 * Sets a bar's length by its right anchor: a part of 0.05 is drawn as 0.12, and 0 or less hides
 * the bar.
 */
#include "ui/elements/BarFill.h"

namespace Bramblewick {

void FillBar(Engine::Image& bar, float part) {
    constexpr float ends = 0.12f;  // they need room
    bar.object().SetActive(part > 0);
    bar.object().rect()->anchorMax.x = std::max(part, ends);
}

}
