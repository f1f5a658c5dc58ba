#pragma once
#include "farm/care/CareIcon.h"

namespace Bramblewick::Interactions {

// Food that a tap or swipe throws into the animal's mouth.
class SwipeInteractionIcon : public ThrowingIcon,
                             public Engine::IPointerClick,
                             public Engine::IBeginDrag,
                             public Engine::IDrag,
                             public Engine::IEndDrag {
public:
    std::string object3d;  // path of the template of what flies

    void Init(int interactions, float progressSoFar);
    void Deactivate() override;

    void OnPointerClick(Engine::PointerEvent& event) override;
    void OnBeginDrag(Engine::PointerEvent& event) override { dragStartPos = event.position; }
    void OnDrag(Engine::PointerEvent&) override {}
    void OnEndDrag(Engine::PointerEvent& event) override;

    COMPONENT(
        SwipeInteractionIcon, ThrowingIcon, Engine::IPointerClick, Engine::IBeginDrag, Engine::IDrag, Engine::IEndDrag)
    REFLECT(object3d)
private:
    void Throw();
    void Fly(int number);
    void Land(int number, int inRound);

    Engine::Vec2 dragStartPos{0};  // screen pixels
    int interactionsInProgressCount = 0;
    int round = 0;  // what was thrown in an earlier one counts no more
};

}
