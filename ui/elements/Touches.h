#pragma once
#include "engine/input/Input.h"
#include "framework/core/Names.h"

// Touches as records, frame by frame, and what lies under them. They recognise no gestures: the owner calls Update once
// a frame and reads them. What only needs taps and drags implements the pointer interfaces of engine/input instead.
// Nothing uses them yet.
namespace Lodestar {

struct Touch {
    int Id = 0;                                            // the mouse is 1, fingers their own number
    Engine::Vec2 Position{0}, DeltaPosition{0};            // pixels; since the touch was last reported
    float DeltaTime = 0;                                   // seconds since then
    bool TouchFirstFrame = false, TouchLastFrame = false;  // a mouse's last record comes in the frame after
};

struct ITouchProvider {
    virtual ~ITouchProvider() = default;
    virtual const std::vector<Touch>& Touches() const = 0;
    virtual void Update() = 0;
};

class MouseTouchProvider : public ITouchProvider {  // the left button
public:
    explicit MouseTouchProvider(Engine::World& w) : world(w) {}
    const std::vector<Touch>& Touches() const override { return touches; }
    void Update() override;

private:
    Engine::World& world;
    std::vector<Touch> touches;
    Engine::Vec2 prevMouseClick{0};
    double prevMouseClickTime = 0;
    bool clicked = false;
};

class EngineTouchProvider : public ITouchProvider {  // every finger
public:
    explicit EngineTouchProvider(Engine::World& w) : world(w) {}
    const std::vector<Touch>& Touches() const override { return touches; }
    void Update() override;

private:
    Engine::World& world;
    std::vector<Touch> touches;
    std::map<int, Engine::Vec2> held;  // where each finger was
};

// One for each thing under each touch.
struct Touch3D {
    Touch Touch2D;
    std::optional<Touch> PrevTouch2D;  // of the frame before, if it met anything then
    Engine::PointerHit Hit;
    bool TouchFirstFrame = false;  // it met nothing in the frame before
    bool TouchLastFrame = false;
};

// On a component: told when its object is touched.
struct IInputCatcher {
    virtual void WasHit(const Touch3D& touch) = 0;
};

class Input3D {
public:
    explicit Input3D(Engine::World& world, std::unique_ptr<ITouchProvider> provider = {});  // none: the mouse
    const std::vector<Touch3D>& Touches() const { return touches; }
    void Update();
    bool NotifyTouchedObjects = false;

private:
    Engine::World& world;
    std::unique_ptr<ITouchProvider> provider;
    std::vector<Touch3D> touches;
};

}
