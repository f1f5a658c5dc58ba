#pragma once
#include "engine/host/Host.h"

namespace Engine {

// Passes on to a world what the host reports: its screen's size, its input, its own life.
class WorldApplication : public IApplication {
public:
    explicit WorldApplication(World& world) : world(world) {}
    void Frame(double seconds) override;
    bool HasNewPicture() const override;
    bool Finished() const override;
    void Resized(int width, int height, float dpi) override;
    void Visible(bool shown) override;
    void Pointer(int id, PointerPhase phase, Vec2 position, int button) override;
    void Wheel(Vec2 position, Vec2 amount) override;
    void Key(int code, bool down) override;
    void Text(const std::string& utf8) override;
    void Focus(bool gained) override;
    void Pause(bool paused) override;
    void Quit() override;

private:
    void Stir();
    World& world;
};

}
