#pragma once
#include "engine/assets/Assets.h"
#include "engine/render/Graphics.h"
#include <SDL2/SDL.h>

namespace Engine {

// For tests and benchmarks: a context without a window, and a world that draws with it.
class OffscreenContext {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
public:
    explicit OffscreenContext(int width = 64, int height = 64) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        if (SDL_InitSubSystem(SDL_INIT_VIDEO)) throw std::runtime_error(SDL_GetError());
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
        window = SDL_CreateWindow("", 0, 0, width, height, SDL_WINDOW_OPENGL);
        context = window ? SDL_GL_CreateContext(window) : nullptr;
        if (!context) throw std::runtime_error(SDL_GetError());
    }
    ~OffscreenContext() {
        SDL_GL_DeleteContext(context);
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    OffscreenContext(const OffscreenContext&) = delete;
    SDL_Window* Window() const { return window; }
};

}
