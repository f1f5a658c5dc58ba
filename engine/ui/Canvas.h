#pragma once
#include "engine/input/Input.h"
#include "engine/render/Painter.h"

namespace Engine {

// Told while a canvas is laid out, from the leaves up: it may set its own size and its children's places.
struct IArranger {
    virtual void Arrange() = 0;
};

// The root of a tree of rectangles. Children are drawn after their parents, in order: the last lies on top.
class Canvas : public Component, public IRaycaster {
public:
    Vec2 referenceSize{1080, 1920};  // always fits in; wider or higher windows show more
    int order = 0;                   // among canvases: greater ones lie on top
    bool useSafeArea = false;        // keeps clear of notches and rounded corners

    float ScaleFactor() const { return scale; }                    // screen pixels a canvas unit
    Vec2 Size() const;                                             // of the whole canvas in its own units
    void Layout();                                                 // now, instead of later in this frame
    static Canvas* Of(const SceneObject& object);                  // the one it lies on
    static Vec2 ToCanvas(const SceneObject& parent, Vec2 screen);  // a screen point as a local position below an object

    int Priority() const override { return 1000 + order; }
    void Raycast(Vec2 screenPoint, std::vector<PointerHit>& hits) override;

    COMPONENT(Canvas, Component, IRaycaster)
    REFLECT(referenceSize, order, useSafeArea)
protected:
    void OnAwake() override;

private:
    void Draw(Painter& painter);
    float scale = 1;
};

// Fades, switches off or lets through the pointer for everything below it.
class CanvasGroup : public Component {
public:
    float alpha = 1;
    bool interactable = true;    // buttons below it react
    bool blocksRaycasts = true;  // off: pointers pass through
    bool ignoreParentGroups = false;
    static bool Interactable(const SceneObject& object);  // by all groups above it
    COMPONENT(CanvasGroup, Component)
    REFLECT(alpha, interactable, blocksRaycasts, ignoreParentGroups)
};

// What draws itself into its rectangle.
class Graphic : public Component {
public:
    Color color;
    float bright = 0, saturation = 1;  // towards white; 0: grey
    BlendMode blend = BlendMode::Normal;
    MaterialPtr material;
    bool raycastTarget = true;
    virtual void Draw(Painter& painter, const Paint& paint) = 0;  // the paint has colour and group's alpha in it
    COMPONENT(Graphic, Component)
    REFLECT(color, bright, saturation, blend, raycastTarget)
protected:
    const Rect& rect() const { return object().rect()->rect; }
};

// Cuts everything below it to its rectangle or, with `shape`, to what the first graphic of its object draws.
class Mask : public Component {
public:
    bool shape = false, showShape = true;
    COMPONENT(Mask, Component)
    REFLECT(shape, showShape)
};

}
