#include "ui/elements/DropPanel.h"

namespace Bramblewick {

using namespace Engine;

Tween DropPanel::SlideTo(float y) {
    slide.Kill();
    slide = Tween::AnchoredMove(object(), {object().rect()->anchoredPosition.x, y}, 0.5f).RealTime();
    return slide;
}

void DropPanel::Show(Mode mode) {
    object().SetActive(true);
    CurrentMode = mode;
    inventoryZone->SetActive(mode == Mode::Inventory);
    giftZone->SetActive(mode == Mode::Gift);
    removeZone->SetActive(mode == Mode::Remove);
    SlideTo(150);
}

void DropPanel::Hide() {
    SlideTo(-150).OnComplete(this, [this] { object().SetActive(false); });
}

void DropPanel::SetupMockImage(bool enabled, Vec3 position, const SpriteRef& picture) {
    mockImage->SetEnabled(enabled);
    mockImage->sprite = picture;
    mockImage->object().SetWorldPosition(position);
}

}
