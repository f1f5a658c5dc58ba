#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

struct ImGuiContext;

namespace Engine {

// Windows for developers over the game. Call ImGui's functions (#include <imgui/imgui.h>) from onGui: once a frame,
// with screen pixels from the top left. Nothing is done while nobody listens and the console is hidden.
class DeveloperGui : public Service {
public:
    static DeveloperGui& Of(const Object& anyone);
    DeveloperGui();
    ~DeveloperGui();

    Event<> onGui;
    bool hidden = false;                  // all of it, for a picture of the game alone
    bool Covers(Vec2 screenPoint) const;  // one of its windows is there: the game hears nothing of that touch

private:
    friend class DeveloperTouch;
    void Begin();
    void Frame();
    void Draw(class Painter& painter);
    void DrawConsole();

    ImGuiContext* context = nullptr;  // made when first needed
    std::shared_ptr<struct DeveloperFont> font;
    Ptr<SceneObject> touch;
    Vec2 pointer{-1, -1};  // from the bottom left
    float wheel = 0;
    bool down = false, tapped = false, drawn = false;
    std::string typed, command;
    std::vector<int> keys;
    std::size_t seenLines = 0;
};

}
