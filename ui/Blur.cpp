#include "ui/Blur.h"
#include "engine/render/Graphics.h"

namespace Bramblewick {

using namespace Engine;

void Blur::OnEnable() {
    BaseBehaviour::OnEnable();
    Bake();
}

void Blur::OnDisable() {
    HideWorld(false);
    BaseBehaviour::OnDisable();
}

void Blur::SetAlpha(float alpha) {
    image->color.a = alpha;
    HideWorld(alpha >= 1 && target && IsActiveAndEnabled());
}

void Blur::HideWorld(bool hidden) {
    if (hidden == bool(resting))
        return;
    if (hidden) {
        resting = Camera::Main(world());
        if (resting)
            ownMask = std::exchange(resting->cullingMask, 0);
    } else {
        resting->cullingMask = ownMask;
        resting = nullptr;
    }
}

void Blur::Bake() {
    HideWorld(false);
    auto* graphics = world().FindService<Graphics>();
    auto* camera = Camera::Main(world());
    image->SetEnabled(graphics && camera);
    if (!graphics || !camera)
        return;
    auto& screen = Screen::Of(world());
    int width = std::max(1, screen.width / shrink);
    int height = std::max(1, screen.height / shrink);
    if (!target || target->width != width || target->height != height) {
        target = graphics->MakeTarget(width, height);
        image->sprite = SpriteRef(target->sprite);
    }
    std::uint32_t mask = 0;
    for (int layer : layers)
        mask |= 1u << layer;
    camera->Render(*target, mask);
    if (factor > 0)
        graphics->Blur(*target, factor);
}

}
