#pragma once
#include "engine/anim/Tween.h"
#include "match3/view/Effect.h"

namespace Bramblewick::Match3::View {

// An effect whose parts are moved by code. Back in the pool they all stand, shine and hide as in the template again.
class MovingEffect : public Effect {
public:
    void OnPutIntoObjectPool() override;
    COMPONENT(MovingEffect, Effect)
protected:
    void OnAwake() override;
    // All that moves goes into this, by Insert: it ends with the effect, which lasts so long at least.
    Tween Motion(float seconds);
private:
    struct Part {
        SceneObject* object;
        Vec3 position, scale;
        Quat rotation;
        bool active;
        SpriteRenderer* picture;                // perhaps none
        SpriteRef sprite;
        Color color;
        Vec2 size;
        int order;
    };
    std::vector<Part> parts;
};

}
