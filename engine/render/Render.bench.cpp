#include "engine/host/Offscreen.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/scene/SceneManager.h"
#include <benchmark/benchmark.h>
#include <GLES3/gl3.h>
#include <SDL2/SDL.h>

namespace Engine {
namespace {

constexpr int width = 720, height = 1280, count = 1000;
constexpr float side = 64;

std::vector<Vec2> Places(int frame) {  // the same moving picture for both
    std::vector<Vec2> places;
    for (int i = 0; i < count; ++i)
        places.emplace_back((width - side) * (0.5f + 0.5f * std::sin(float(i) * 1.7f + float(frame) * 0.02f)),
            (height - side) * (0.5f + 0.5f * std::cos(float(i) * 2.3f + float(frame) * 0.03f)));
    return places;
}

struct PictureWorld {
    OffscreenContext window{width, height};
    World world;
    Graphics* graphics;
    PictureWorld() {
        world.journal.echo = true;
        world.assetFolder = "assets";
        AssetsModule(world);
        RenderModule(world);
        Screen::Of(world).Resize(width, height);
        graphics = &Graphics::Add(world);
        auto* camera = world.scenes.Create("Camera");
        camera->SetLocalPosition({width / 2.0f, height / 2.0f, -10});
        camera->AddComponent<Camera>()->orthographicSize = height / 2.0f;
        camera->GetComponent<Camera>()->background = Color{0.6f, 0.8f, 0.3f, 1};
    }
};

void Sprites1000(benchmark::State& state) {
    PictureWorld all;
    auto names = all.world.FindService<Assets>()->SpritesOf("scene");
    std::vector<SceneObject*> objects;
    for (int i = 0; i < count; ++i) {
        auto* object = objects.emplace_back(all.world.scenes.Create("Sprite"));
        auto* renderer = object->AddComponent<SpriteRenderer>();
        renderer->sprite = "scene/" + names[std::size_t(i) % names.size()];
        renderer->size = {side, side};
    }
    all.world.Step(0);  // decodes and uploads
    int frame = 0;
    for (auto _ : state) {
        auto places = Places(frame++);
        for (std::size_t i = 0; i < objects.size(); ++i)
            objects[i]->SetLocalPosition({places[i], 0});
        all.world.Step(1 / 60.0);
        all.window.Swap();
        glFinish();
    }
    state.counters["draw calls"] = all.graphics->Statistics().drawCalls;
}
BENCHMARK(Sprites1000)->Unit(benchmark::kMillisecond)->UseRealTime();

void Sprites1000BySdl(benchmark::State& state) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    auto* window = SDL_CreateWindow("", 0, 0, width, height, SDL_WINDOW_OPENGL);
    auto* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
    if (!renderer) {
        state.SkipWithError(SDL_GetError());
        return;
    }
    World world;
    world.assetFolder = "assets";
    AssetsModule(world);
    auto& assets = *world.FindService<Assets>();
    auto atlas = Picture::Load("assets/resources/atlases/scene.png");
    auto* texture =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, atlas.width, atlas.height);
    SDL_UpdateTexture(texture, nullptr, atlas.pixels.data(), atlas.width * 4);
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    std::vector<SDL_Rect> sources;
    for (auto& name : assets.SpritesOf("scene")) {
        auto s = assets.FindSprite("scene/" + name);
        sources.push_back({int(s->x), int(s->y), int(s->width), int(s->height)});
    }
    int frame = 0;
    for (auto _ : state) {
        auto places = Places(frame++);
        SDL_SetRenderDrawColor(renderer, 153, 204, 77, 255);
        SDL_RenderClear(renderer);
        for (std::size_t i = 0; i < places.size(); ++i) {
            SDL_FRect to{places[i].x, height - places[i].y - side, side, side};
            SDL_RenderCopyF(renderer, texture, &sources[i % sources.size()], &to);
        }
        SDL_RenderPresent(renderer);
        glFinish();
    }
    SDL_DestroyTexture(texture);
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}
BENCHMARK(Sprites1000BySdl)->Unit(benchmark::kMillisecond)->UseRealTime();

// A background over the whole window with nothing else: what every frame pays.
void Background(benchmark::State& state) {
    PictureWorld all;
    auto* back = all.world.scenes.Create("Back");
    back->AddComponent<SpriteRenderer>()->sprite = "pictures/match_back";
    back->GetComponent<SpriteRenderer>()->size = {height * 2560 / 2520.0f, height};
    back->SetLocalPosition({width / 2.0f, height / 2.0f, 0});
    all.world.Step(0);
    for (auto _ : state) {
        all.world.Step(1 / 60.0);
        all.window.Swap();
        glFinish();
    }
}
BENCHMARK(Background)->Unit(benchmark::kMillisecond)->UseRealTime();

void Particles1000(benchmark::State& state) {
    PictureWorld all;
    auto* effect = all.world.scenes.Create("Effect")->AddComponent<ParticleSystem>();
    effect->object().SetLocalPosition({width / 2.0f, height / 2.0f, 0});
    effect->settings.rate = 1000;
    effect->settings.maxParticles = 1000;
    effect->settings.loop = true;
    effect->settings.life = {0.9f, 1.1f};
    effect->settings.speed = {100, 500};
    effect->settings.size = {10, 30};
    effect->settings.gravity = 400;
    effect->Play();
    for (int i = 0; i < 120; ++i)
        all.world.Step(1 / 60.0);
    for (auto _ : state) {
        all.world.Step(1 / 60.0);
        all.window.Swap();
        glFinish();
    }
    state.counters["particles"] = effect->ParticleCount();
    state.counters["draw calls"] = all.graphics->Statistics().drawCalls;
}
BENCHMARK(Particles1000)->Unit(benchmark::kMillisecond)->UseRealTime();

}
}
