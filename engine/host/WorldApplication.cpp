#include "engine/host/WorldApplication.h"
#include "engine/render/Graphics.h"
#include "engine/render/Screen.h"

namespace Engine {

void WorldApplication::Frame(double seconds) { world.Step(seconds); }
bool WorldApplication::HasNewPicture() const {
    auto* graphics = world.FindService<Graphics>();
    return !graphics || !graphics->rests || graphics->HasNewPicture();
}
// The picture follows a finger at the full rate from its first move on.
void WorldApplication::Stir() {
    if (auto* graphics = world.FindService<Graphics>())
        graphics->Stir();
}
bool WorldApplication::Finished() const { return world.quitRequested; }

void WorldApplication::Resized(int width, int height, float dpi) {
    if (auto* input = world.FindService<Input>())
        input->dpi = dpi;
    auto& screen = Screen::Of(world);
    screen.dpi = dpi;
    screen.Resize(width, height);
    Stir();
}

void WorldApplication::Visible(bool shown) {
    if (auto* graphics = world.FindService<Graphics>())
        graphics->drawToWindow = shown;
}

void WorldApplication::Pointer(int id, PointerPhase phase, Vec2 position, int button) {
    Stir();
    if (auto* input = world.FindService<Input>())
        input->Pointer(id, phase, position, button);
}

void WorldApplication::Wheel(Vec2 position, Vec2 amount) {
    Stir();
    if (auto* input = world.FindService<Input>())
        input->Wheel(position, amount);
}

void WorldApplication::Key(int code, bool down) {
    Stir();
    if (auto* input = world.FindService<Input>())
        input->Key(code, down);
}

void WorldApplication::Text(const std::string& utf8) {
    if (auto* input = world.FindService<Input>())
        input->Text(utf8);
}

void WorldApplication::Focus(bool gained) {
    if (auto* input = world.FindService<Input>(); input && !gained)
        input->ReleaseAll();
    Raise(world, "onFocus", world.onFocus, gained);
}

void WorldApplication::Pause(bool paused) { Raise(world, "onPause", world.onPause, paused); }

void WorldApplication::Quit() { Raise(world, "onQuit", world.onQuit); }

}
