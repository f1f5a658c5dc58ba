#pragma once
#include "engine/input/Pointer.h"
#include "engine/scene/World.h"

namespace Engine {

enum class PointerPhase { Down, Move, Up, Cancel };

// Turns what the host reports into events for the scene. Works the same on a test's own pointers.
class Input : public Service {
public:
    bool enabled = true;       // switched off, nothing in the scene hears of pointers
    float dragThreshold = 10;  // in points of 1/160 inch; see dpi
    float dpi = 160;

    // ---- told by the host or a test; worked off at the start of the next frame ----
    void Pointer(int id, PointerPhase phase, Vec2 position, int button = 0);
    void Wheel(Vec2 position, Vec2 amount);
    void Key(int code, bool down);
    void Text(std::string utf8);
    void ReleaseAll();  // on pause or loss of focus: every finger goes up without a click

    // ---- read by the game ----
    bool KeyDown(int code) const;  // went down in this frame
    static constexpr int backKey = 27, enterKey = 13, backspaceKey = 8;
    // Pressed ones and the mouse.
    const std::vector<std::unique_ptr<PointerEvent>>& Pointers() const { return pointers; }
    bool IsTouched() const { return isTouched; }  // in this frame; a thumb that stays for a second holds the phone
    std::vector<PointerHit> RaycastAll(Vec2 position) const;
    void SetTextFocus(Component* field);  // nullptr: none; the field implements ITextInput
    Component* TextFocus() const { return textFocus.get(); }
    void Click(SceneObject& object);  // as if it had been tapped: press, release and click

    void AddRaycaster(Component* caster) { casters.push_back(caster); }  // an IRaycaster; leaves with its object

    void OnFrame() override;

private:
    struct Raw {
        enum Kind { PointerKind, WheelKind, KeyKind, TextKind } kind;
        int id = 0;
        PointerPhase phase{};
        Vec2 position{0}, amount{0};
        int code = 0;
        bool down = false;
        std::string text{};
    };
    void Work(const Raw& raw);
    void Press(PointerEvent& event);
    void Move(PointerEvent& event, Vec2 position);
    void Release(PointerEvent& event, bool click);
    void Hover(PointerEvent& event, SceneObject* over);
    void Refresh(PointerEvent& event);
    PointerEvent& Find(int id);

    std::vector<Raw> queue;
    std::vector<std::unique_ptr<PointerEvent>> pointers;
    mutable std::vector<Ptr<Component>> casters;
    std::vector<int> keysDown;
    bool isTouched = false;
    Ptr<Component> textFocus;
};

}
