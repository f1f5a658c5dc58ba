#pragma once
#include "engine/ui/Canvas.h"

namespace Bramblewick {

// A picture of 100 by 100 units, up and right of its object's origin.
class CustomUIFlashlight : public Engine::Graphic {
public:
    Engine::SpriteRef sprite;
    Engine::Rect centerRect;  // for the designers; drawing takes no notice
    void Draw(Engine::Painter& painter, const Engine::Paint& paint) override {
        if (auto& picture = sprite.Get(world()))
            painter.Image(*picture, {0, 0, 100, 100}, paint);
    }
    COMPONENT(CustomUIFlashlight, Engine::Graphic)
    REFLECT_WITH(Engine::Graphic, sprite, centerRect)
};

}
