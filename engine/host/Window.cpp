#include "engine/host/Window.h"
#include <cstring>
#include <GLES3/gl3.h>
#include <SDL.h>
#include <stdexcept>

namespace Engine {

namespace {

constexpr Uint32 windowFlags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;

[[noreturn]] void Fail(const char* what) { throw std::runtime_error(std::string(what) + ": " + SDL_GetError()); }

// Whether there is a display to show something on. SDL's "dummy" driver is none: it has no OpenGL.
bool StartDisplay(bool offscreen) {
    if (!offscreen && SDL_InitSubSystem(SDL_INIT_VIDEO) == 0) {
        const char* driver = SDL_GetCurrentVideoDriver();
        if (std::strcmp(driver, "dummy") != 0)
            return std::strcmp(driver, "offscreen") != 0;
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    const int failed = SDL_InitSubSystem(SDL_INIT_VIDEO);
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    if (failed)
        Fail("No picture can be drawn, not even without a display");
    return false;
}

// Upright, 9 to 16, and nine tenths of the room that the desktop leaves.
void ChooseSize(int& width, int& height) {
    SDL_Rect free{};
    if (SDL_GetDisplayUsableBounds(0, &free) != 0)
        free = {0, 0, 1200, 2133};
    height = std::max(320, std::min(free.h * 9 / 10, free.w * 16 / 9));
    width = height * 9 / 16;
}

}

Window::Window(const Settings& settings) {
    offscreen = !StartDisplay(settings.offscreen);
    try {
        Open(settings);
    } catch (...) {
        Close();
        throw;
    }
}

Window::~Window() { Close(); }

void Window::Open(const Settings& settings) {
    int width = settings.width, height = settings.height;
    if (width <= 0 || height <= 0) {
        if (offscreen) {
            width = 1080;
            height = 1920;
        } else
            ChooseSize(width, height);
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_RED_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_GREEN_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_BLUE_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);

    window = SDL_CreateWindow(
        settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, windowFlags);
    if (!window)
        Fail("The window can't be opened");
    context = SDL_GL_CreateContext(window);
    if (!context)
        Fail("The graphics driver offers no OpenGL ES 3.0");
    // Only now is it known how many pixels one of the system's units has.
    if (settings.width > 0 && settings.height > 0 && Width() != width)
        Resize(width, height);

    if (!offscreen && settings.vsync && SDL_GL_SetSwapInterval(1) == 0) {
        SDL_DisplayMode mode{};
        SDL_GetCurrentDisplayMode(std::max(0, SDL_GetWindowDisplayIndex(window)), &mode);
        waits = mode.refresh_rate >= 55 && mode.refresh_rate <= 65;
    }
    // A faster display would only hold up the main loop, which keeps its own time then.
    if (!waits)
        SDL_GL_SetSwapInterval(0);
}

void Window::Close() {
    if (context)
        SDL_GL_DeleteContext(context);
    if (window)
        SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

int Window::Width() const {
    int width = 0;
    SDL_GL_GetDrawableSize(window, &width, nullptr);
    return width;
}

int Window::Height() const {
    int height = 0;
    SDL_GL_GetDrawableSize(window, nullptr, &height);
    return height;
}

void Window::Resize(int width, int height) {
    if (offscreen) {  // its surface never grows: the context moves to a new one
        SDL_Window* old = window;
        window = SDL_CreateWindow(SDL_GetWindowTitle(old), 0, 0, width, height, windowFlags);
        if (!window || SDL_GL_MakeCurrent(window, context) != 0)
            Fail("The picture can't be resized");
        SDL_DestroyWindow(old);
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = SDL_WINDOWEVENT_SIZE_CHANGED;
        SDL_PushEvent(&event);
        return;
    }
    int units = 1;
    SDL_GetWindowSize(window, &units, nullptr);
    const float scale = float(Width()) / float(std::max(1, units));
    SDL_SetWindowSize(window, int(std::lround(width / scale)), int(std::lround(height / scale)));
}

void Window::SetIcon(Picture picture) {
    auto* surface = SDL_CreateRGBSurfaceWithFormatFrom(
        picture.pixels.data(), picture.width, picture.height, 32, picture.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

float Window::Dpi() const {
    float dpi = 0;
    const int display = std::max(0, SDL_GetWindowDisplayIndex(window));
    if (offscreen || SDL_GetDisplayDPI(display, nullptr, &dpi, nullptr) != 0 || dpi < 30)
        return 160;
    return dpi;
}

void Window::Swap() {
    SDL_GL_SwapWindow(window);
    // At most one frame is still being drawn. Drivers may take in dozens, and keep the triangles of each: hundreds of
    // megabytes without a graphics card, and a finger that is answered late.
    void* frame = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    if (auto before = static_cast<GLsync>(std::exchange(lastFrame, frame))) {
        glClientWaitSync(before, GL_SYNC_FLUSH_COMMANDS_BIT, 1'000'000'000);
        glDeleteSync(before);
    }
}

Picture Window::Read() const {
    Picture picture;
    picture.width = Width();
    picture.height = Height();
    const std::size_t row = std::size_t(picture.width) * 4;
    std::vector<std::uint8_t> pixels(row * picture.height);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glReadPixels(0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    picture.pixels.resize(pixels.size());
    for (int y = 0; y < picture.height; ++y)  // OpenGL counts rows from the bottom
        std::memcpy(&picture.pixels[row * y], &pixels[row * (picture.height - 1 - y)], row);
    for (std::size_t alpha = 3; alpha < pixels.size(); alpha += 4)
        picture.pixels[alpha] = 255;  // a window has no holes
    return picture;
}

Vec2 Window::ToPixels(float x, float y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    return {x * float(Width()) / float(std::max(1, width)),
        float(Height()) - y * float(Height()) / float(std::max(1, height))};
}

}
