#pragma once
#include "engine/assets/Picture.h"
#include "engine/base/Math.h"
#include <memory>
#include <string>

struct SDL_Window;

namespace Engine {

// A window with a current OpenGL ES 3.0 context, with depth and stencil; or the same without a display.
class Window {
public:
    struct Settings {
        std::string title;
        int width = 0, height = 0;  // of the picture in pixels; 0: upright and as large as the screen allows
        bool offscreen = false;     // true: nothing is shown. It is so too where there is no display.
        bool vsync = true;
    };
    explicit Window(const Settings& settings);  // throws std::runtime_error
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    int Width() const;  // pixels that are drawn to; on fine displays more than the system's own units
    int Height() const;
    void Resize(int width, int height);  // in pixels; a window manager may decide otherwise
    void SetIcon(Picture picture);
    float Dpi() const;
    bool IsOffscreen() const { return offscreen; }
    bool WaitsForDisplay() const { return waits; }  // whether Swap keeps to a display of about 60 pictures a second

    void Swap();           // shows the frame; waits when the one before it isn't drawn yet
    Picture Read() const;  // what was drawn since the last Swap

    Vec2 ToPixels(float x, float y) const;  // from the system's units, y down, to pixels from the bottom left
    SDL_Window* Handle() const { return window; }

private:
    void Open(const Settings& settings);
    void Close();
    SDL_Window* window = nullptr;
    void* context = nullptr;
    void* lastFrame = nullptr;  // a mark in OpenGL's work: reached when the frame swapped last is drawn
    bool offscreen = false, waits = false;
};

}
