/*
 * Lets a downward drag close whatever implements ClosablePanel, either the linked panel or one
 * found among the parents.
 */
#pragma once
#include "engine/input/Pointer.h"
#include "engine/scene/SceneObject.h"

namespace Bramblewick {

struct ClosablePanel {
    virtual void Close() = 0;

protected:
    // Protected, so nobody can delete a panel through this interface.
    ~ClosablePanel() = default;
};

// A swipe downwards closes the panel.
class SwipeClose : public Engine::Component, public Engine::IBeginDrag, public Engine::IDrag, public Engine::IEndDrag {
public:
    void OnBeginDrag(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;
    void OnEndDrag(Engine::PointerEvent&) override {}
    // Y grows upwards: from 500 down to 399 is 101 and closes, down to 400 is not enough.
    bool DragFault(float y) const { return beginPositionY - y > 100; }  // screen pixels
    COMPONENT(SwipeClose, Engine::Component, Engine::IBeginDrag, Engine::IDrag, Engine::IEndDrag)
    REFLECT(shopPanel)
private:
    Engine::Link<ClosablePanel> shopPanel{this};  // none: the one that this stands in
    float trackTimeDrag = 0, beginPositionY = 0;
};

}
