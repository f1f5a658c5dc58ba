#pragma once
#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// One thing under a pointer, front to back.
struct PointerHit {
    Ptr<SceneObject> object;
    Vec3 worldPoint{0};
    float distance = 0;  // from the camera; 0 on the canvas
};

// One finger or the mouse, from press to release. Positions are screen pixels, origin bottom left.
struct PointerEvent {
    int id = 0;      // 0 mouse or first finger, 1 second finger, …
    int button = 0;  // 0 left or touch, 1 right, 2 middle
    Vec2 position{0}, pressPosition{0}, delta{0}, scroll{0};
    Ptr<SceneObject> pressed, dragged, entered;  // who handles the press and the drag, and who is under the pointer
    Ptr<SceneObject> clicked;                    // whose click it becomes when it ends over the same object
    PointerHit pressHit, hit;                    // the front one at the press, and now: renewed every frame
    std::vector<PointerHit> hits;                // all of them, now
    bool dragging = false, eligibleForClick = false;
    bool cancelled = false;  // lifted by the system or a loss of focus, not by the player: what it began isn't meant
    double pressTime = 0;
};

// What a component implements, and names in COMPONENT, to hear of pointers. An event goes to the front object under
// the pointer that handles it or, failing that, to the nearest of its parents that does.
struct IPointerDown {
    virtual void OnPointerDown(PointerEvent& event) = 0;
};
struct IPointerUp {
    virtual void OnPointerUp(PointerEvent& event) = 0;
};
struct IPointerClick {  // also after a drag on the same object
    virtual void OnPointerClick(PointerEvent& event) = 0;
};
struct IPointerEnter {
    virtual void OnPointerEnter(PointerEvent& event) = 0;
};
struct IPointerExit {
    virtual void OnPointerExit(PointerEvent& event) = 0;
};
struct IBeginDrag {
    virtual void OnBeginDrag(PointerEvent& event) = 0;
};
struct IDrag {
    virtual void OnDrag(PointerEvent& event) = 0;
};
struct IEndDrag {
    virtual void OnEndDrag(PointerEvent& event) = 0;
};
struct IScroll {
    virtual void OnScroll(PointerEvent& event) = 0;
};
struct ITextInput {
    virtual void OnText(const std::string& utf8) = 0;
    virtual void OnKey(int key) = 0;
    virtual void OnFocusLost() = 0;
};

// Finds what is under a point. Casters answer in order of priority, the highest first; the canvas stands before the
// world.
struct IRaycaster {
    virtual int Priority() const = 0;
    virtual void Raycast(Vec2 screenPoint, std::vector<PointerHit>& hits) = 0;  // appends, front to back
};

}
