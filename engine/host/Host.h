#pragma once
#include "engine/host/Options.h"
#include "engine/host/Window.h"
#include "engine/input/Input.h"

namespace Engine {

// What the main loop calls. Positions are pixels from the bottom left.
struct IApplication {
    virtual void Frame(double seconds) = 0;              // advances and draws
    virtual bool HasNewPicture() const { return true; }  // of the last frame; otherwise the window stays as it is
    virtual bool Finished() const = 0;                   // asked after each frame
    virtual void Resized(int width, int height, float dpi) = 0;  // once before the first frame, too
    virtual void Visible(bool shown) = 0;                        // a minimised window gets frames, but nobody sees them
    virtual void Pointer(int id, PointerPhase phase, Vec2 position, int button) = 0;  // 0: mouse or first finger
    virtual void Wheel(Vec2 position, Vec2 amount) = 0;
    // A printable key's code is its unshifted character; 1 is Ctrl+A; 8, 9, 13, 27 and 127 are the usual ones;
    // others are SDL's.
    virtual void Key(int code, bool down) = 0;
    virtual void Text(const std::string& utf8) = 0;
    virtual void Focus(bool gained) = 0;
    virtual void Pause(bool paused) = 0;  // after Focus(false), before Focus(true): a chance to save
    virtual void Quit() = 0;              // the last call, after Focus(false) and Pause(true)
protected:
    ~IApplication() = default;
};

// The program's frame: opens what the options ask for and keeps the main loop going.
class Host {
public:
    Host(const Options& options, const std::string& title);  // throws std::runtime_error
    ~Host();

    // Null with --headless, unless a picture is asked for.
    Window* GetWindow() { return window.get(); }

    // 60 frames a second, or --frames of them as fast as they go, until the window is closed or the application has
    // finished. Returns the program's exit status: 1 when the picture asked for could not be written.
    int Run(IApplication& application);

private:
    struct Loop;
    Options options;
    std::unique_ptr<Window> window;
};

// For a program that can't open its own window: in a small one of the system's, or on the command line.
void ShowMessage(const std::string& title, const std::string& text);

// The user's first language as two letters; "en" when the system names none.
std::string SystemLanguage();

}
