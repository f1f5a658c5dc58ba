#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Widgets.h"

namespace Bramblewick {

// The strip at the lower edge on which dragged things are put down; its tag is "DropPanel".
class DropPanel : public Engine::Component {
public:
    enum class Mode { Inventory, Gift, Remove };
    void Show(Mode mode);
    void Hide();
    void SetupMockImage(bool enabled, Engine::Vec3 position,
        const Engine::SpriteRef& picture);  // of what is dragged
    Mode CurrentMode = Mode::Inventory;
    COMPONENT(DropPanel, Engine::Component)
    REFLECT(giftZone, inventoryZone, removeZone, mockImage)
private:
    Engine::Tween SlideTo(float y);
    Engine::Link<Engine::SceneObject> giftZone{this}, inventoryZone{this}, removeZone{this};
    Engine::Link<Engine::Image> mockImage{this};
    Engine::Tween slide;
};

}
