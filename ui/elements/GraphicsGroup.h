#pragma once
#include "engine/ui/Canvas.h"

namespace Bramblewick {

// Gives its own colour to others.
class GraphicsGroup : public Engine::Graphic {
public:
    void Draw(Engine::Painter&, const Engine::Paint&) override {}
    COMPONENT(GraphicsGroup, Engine::Graphic)
    REFLECT(childGraphics)
protected:
    void OnLateUpdate() override;

private:
    std::vector<Engine::Link<Engine::Graphic>> childGraphics;
};

// Tints everything below it: animators move `color`.
class GraphicsGroupSimple : public Engine::Component {
public:
    Engine::Color color;
    bool shouldUpdateColor = false;
    void FindAllChildren();  // again, after some were added
    COMPONENT(GraphicsGroupSimple, Engine::Component)
    REFLECT(color, shouldUpdateColor)
protected:
    void OnStart() override { FindAllChildren(); }
    void OnLateUpdate() override;

private:
    struct Item {
        Engine::Ptr<Engine::Graphic> graphics;
        Engine::Color startColor;
    };
    std::vector<Item> childGraphics;
};

}
