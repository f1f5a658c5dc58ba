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
    // All that moves goes into this, by Insert. After the longest of such motions the pictures are gone; particles live
    // on.
    Tween Motion(float seconds);

private:
    struct Part {
        SceneObject* object;
        Vec3 position, scale;
        Quat rotation;
        bool active;
        SpriteRenderer* picture;  // perhaps none
        SpriteRef sprite;
        Color color;
        Vec2 size;
        int order;
    };
    std::vector<Part> parts;
    float shown = 0;  // seconds that its pictures are there
    Tween hiding;
};

}
