#pragma once
#include "engine/assets/Assets.h"
#include "engine/host/Window.h"
#include "engine/render/Graphics.h"

namespace Engine {

// For tests and benchmarks that draw: a context that nobody sees. Make it before the world, which draws with it.
struct OffscreenContext : Window {
    explicit OffscreenContext(int width = 64, int height = 64)
        : Window({.title = "", .width = width, .height = height, .offscreen = true, .vsync = false}) {}
};

}
