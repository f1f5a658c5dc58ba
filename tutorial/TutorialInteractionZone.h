#pragma once
#include "engine/input/Pointer.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Offered.h"

namespace Bramblewick::Audio {
class AudioManager;
}

namespace Bramblewick::Tutorial {

// What the player may do in the open place of a lesson.
enum class ZoneMode : std::int32_t { None = 0, Click = 1, Drag = 2, DoubleClick = 4 };
FLAGS(ZoneMode, None, Click, Drag, DoubleClick)
constexpr ZoneMode operator|(ZoneMode a, ZoneMode b) { return ZoneMode(int(a) | int(b)); }
constexpr bool Has(ZoneMode all, ZoneMode wanted) { return (int(all) & int(wanted)) == int(wanted); }

// The one place of the overlay that lets fingers through: the button or field below gets press, drag and
// click as if the overlay weren't there.
class TutorialInteractionZone : public BaseBehaviour,
                                public Engine::IPointerDown,
                                public Engine::IPointerUp,
                                public Engine::IPointerClick,
                                public Engine::IBeginDrag,
                                public Engine::IDrag,
                                public Engine::IEndDrag {
public:
    Engine::Event<> OnClick, OnDoubleClick;  // double: each second one, whatever the time between
    Engine::Event<> OnDragStart, OnDragEnd;
    Engine::Event<> OnNothingFound;  // a touch where nobody in the whole place takes one
    bool IgnoreInput = false;

    // For the next lesson. target: gets the touches, it or a button below it, and nothing else; perhaps none. With the
    // zone itself nobody gets them: the lesson does all.
    void Open(ZoneMode mode, Engine::SceneObject* target);
    ZoneMode InputMode() const { return inputMode; }
    Engine::SceneObject* LockedTarget() const { return lockedTarget.get(); }

    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent& event) override;
    void OnPointerClick(Engine::PointerEvent& event) override;
    void OnBeginDrag(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent&) override {}  // by then the true object has the drag
    void OnEndDrag(Engine::PointerEvent&) override {}

    COMPONENT(TutorialInteractionZone, BaseBehaviour, Engine::IPointerDown, Engine::IPointerUp, Engine::IPointerClick,
        Engine::IBeginDrag, Engine::IDrag, Engine::IEndDrag)

private:
    // Of what lies below the overlay, front to back, the first that hears of I.
    template <class I> Engine::SceneObject* Below(const Engine::PointerEvent& event) const;
    template <class I> Engine::SceneObject* Target(const Engine::PointerEvent& event) const;
    template <class I> void Miss();  // beside a button of a wide place nothing has happened
    bool Takes(ZoneMode mode) const { return !IgnoreInput && Has(inputMode, mode); }
    bool TakesClicks() const { return Takes(ZoneMode::Click) || Takes(ZoneMode::DoubleClick); }

    Offered<Audio::AudioManager> audioManager{this};
    static constexpr double DragStartTimeThreshold = 0.2;  // seconds: a shorter drag reports no end
    ZoneMode inputMode{};
    Engine::Ptr<Engine::SceneObject> lockedTarget;
    std::map<int, Engine::Ptr<Engine::SceneObject>> pressed;  // by finger: who hears when it is lifted
    bool hasClicked = false, isLocked = false;
};

}
