#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Canvas.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Callback.h"

namespace Bramblewick {

// A place of the screen that lets input through while the rest is blocked; once used, it is complete.
struct OverlayField {
    Engine::Rect rect;  // on the main canvas, in its units
    Callback<> onClickAction, onEndDragAction;
    bool isComplete = false;
};

// Takes every finger on the screen while the game shows something by itself. A second Show is refused until
// the first one has been hidden, by its owner or because all of its fields are complete.
// What nobody can touch runs faster while a finger rests on the screen, and its owner may let a tap end it in a moment.
class EventInterceptionOverlay : public BaseBehaviour,
                                 public Engine::IPointerClick,
                                 public Engine::IPointerDown,
                                 public Engine::IPointerUp,
                                 public Engine::IBeginDrag,
                                 public Engine::IDrag {
public:
    enum class CollectionType { One = 0, Several = 10 };  // how many fields one touch may use
    using Fields = std::vector<std::shared_ptr<OverlayField>>;

    // onClick: once, at the next tap beside all fields. Taps count from inputCooldownAfterShow on.
    void Show(const Object* owner, Callback<> onClick = {}, Fields fields = {},
        CollectionType collectionType = CollectionType::One);
    void Hide(bool silent = false);  // silent makes no difference
    void SkipAhead();                // all runs fast until it is hidden
    // The hint "tap to continue" comes, or goes, after so many seconds; taps count at once.
    void SetTapToContinue(bool enabled, float timeout);
    void AddField(std::shared_ptr<OverlayField> field);
    void AddFields(const Fields& added);
    bool IsShowing() const { return showing; }
    bool AwaitsTouch() const { return onClick || !fields.empty(); }
    const Object* Owner() const { return owner.get(); }

    void OnPointerClick(Engine::PointerEvent& event) override;
    void OnPointerDown(Engine::PointerEvent&) override { SetPace(AwaitsTouch() ? 1 : 2.5f); }
    void OnPointerUp(Engine::PointerEvent&) override { SetPace(1); }
    void OnBeginDrag(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;

    COMPONENT(EventInterceptionOverlay, BaseBehaviour, Engine::IPointerClick, Engine::IPointerDown, Engine::IPointerUp,
        Engine::IBeginDrag, Engine::IDrag)
    REFLECT(inputCooldownAfterShow, tapToContinue)

protected:
    void OnAwake() override { SetCatching(false); }

private:
    void SetCatching(bool catching);  // whether the finger stops here
    Fields HitFields(Engine::Vec2 screenPoint) const;
    void Complete(const std::shared_ptr<OverlayField>& field, const Callback<>& action);
    void FadeHint(float alpha);
    void SetPace(float times);

    float inputCooldownAfterShow = 1;  // seconds
    Engine::Link<Engine::CanvasGroup> tapToContinue{this};
    Engine::Ptr<const Object> owner;
    Callback<> onClick;
    Fields fields;
    CollectionType collectionType{};
    Engine::Vec2 dragLastPos{0};
    Engine::Tween hintFading;
    float pace = 1;
    bool showing = false, ignoreClick = false, skips = false;
};

}
