#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick::Farm::UI {

// Marks the line above the list that a row is dragged over to leave it.
class ShopPlaceLine : public Engine::Component {
public:
    Engine::Vec2 GetExitPoint() const;  // on the screen
    COMPONENT(ShopPlaceLine, Engine::Component)
};

// A row of the shop's list: scrolls the list, until the finger pulls it up and out.
class ShopListElement : public BaseBehaviour,
                        public Engine::IPointerClick,
                        public Engine::IBeginDrag,
                        public Engine::IDrag,
                        public Engine::IEndDrag {
public:
    Engine::Event<> OnClick, OnDragEnded;
    Engine::Event<Engine::PointerEvent&> OnDragStarted;
    Engine::Color colorUnlockText, colorUnlockOutline, colorLockText, colorLockOutline;  // of the price

    void Init(bool locked, bool highlight, Engine::ScrollView* scroll);
    void SetHighlightEnabled(bool enabled);  // it breathes
    bool Locked() const { return locked; }

    void OnPointerClick(Engine::PointerEvent& event) override;
    void OnBeginDrag(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;
    void OnEndDrag(Engine::PointerEvent& event) override;
    COMPONENT(
        ShopListElement, BaseBehaviour, Engine::IPointerClick, Engine::IBeginDrag, Engine::IDrag, Engine::IEndDrag)
    REFLECT(colorUnlockText, colorUnlockOutline, colorLockText, colorLockOutline)

private:
    Engine::Ptr<Engine::ScrollView> scrollRect;
    Engine::Tween highlight;
    bool locked = false, hasLeftList = false;
    float exitHeight = 0;  // on the screen, as the drag began
};

}
