#include "engine/render/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"

namespace Engine {

Screen& Screen::Of(World& world) {
    if (auto* screen = world.FindService<Screen>())
        return *screen;
    auto& screen = world.AddService(std::make_unique<Screen>());
    world.onLayout.Add(&screen, [&screen] { screen.AdvanceEffects(); });
    return screen;
}

void Screen::Resize(int w, int h) {
    if (w == width && h == height)
        return;
    width = std::max(w, 1);
    height = std::max(h, 1);
    safeArea = {0, 0, float(width), float(height)};
    onResized();
}

Camera* Screen::MainCamera() const {
    Camera* first = nullptr;
    for (auto* camera : cameras) {
        if (camera->object().tag == "MainCamera")
            return camera;
        if (!first && !camera->target)
            first = camera;
    }
    return first;
}

void Screen::Add(Camera* camera) { cameras.push_back(camera); }
void Screen::Remove(Camera* camera) { std::erase(cameras, camera); }
void Screen::Add(Renderer* renderer) { renderers.push_back(renderer); }
void Screen::Remove(Renderer* renderer) {
    // From the back: what came last often goes first.
    for (auto i = renderers.size(); i-- > 0;)
        if (renderers[i] == renderer) {
            renderers[i] = renderers.back();
            renderers.pop_back();
            return;
        }
}

void Screen::Add(ParticleSystem* effect) { effects.push_back(effect); }

void Screen::AdvanceEffects() {
    auto& scheduler = world().scheduler;
    for (std::size_t i = 0; i < effects.size(); ++i)  // one that ends may start another
        if (auto* effect = effects[i].get())
            effect->Advance(effect->realTime ? scheduler.RealDeltaTime() : scheduler.DeltaTime());
    std::erase_if(effects, [](auto& e) { return !e || !e->IsAlive() || !e->IsActiveAndEnabled(); });
}

}
