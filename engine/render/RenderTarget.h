#pragma once
#include "engine/assets/Picture.h"
#include "engine/assets/Sprite.h"

namespace Engine {

class World;

// A picture that is drawn into. Graphics::MakeTarget makes one.
class RenderTarget {
public:
    virtual ~RenderTarget() = default;
    int width = 0, height = 0;
    SpritePtr sprite;            // to show it: SpriteRef(target->sprite)
    virtual Picture Read() = 0;  // rows from the top, alpha not multiplied in
};

}
