#pragma once
#include "engine/input/Input.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"
#include "kinds/BoosterType.h"
#include "match3/model/Point.h"
#include "match3/model/Services.h"

namespace Bramblewick::Match3 {
class Match3GameController;
class Field;
}

namespace Bramblewick::Match3::View {

class FieldView;
class ChipView;

// On the area that takes the fingers over the field: tells the point of the field under them. It follows one finger,
// and a second one waits until that has gone. One that rests may only hold the phone, though: it loses its turn to the
// tap or drag of another, until it comes down again.
class Match3InputHandler : public BaseBehaviour,
                           public IPointerDown,
                           public IPointerUp,
                           public IPointerClick,
                           public IBeginDrag,
                           public IDrag,
                           public IEndDrag {
public:
    Event<Point> OnScreenPressed, OnScreenReleased;  // at once, before it is known what it becomes
    Event<Point> OnScreenClicked, OnScreenDragStarted, OnScreenDragFinished;
    Event<Point> OnScreenDrag;  // each time the finger enters another cell
    bool IsDragging() const { return !DragStart.IsDefault(); }
    void OnUIClick();  // a finger has tapped on the HUD: whoever lay here before it came only holds the phone

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    COMPONENT(Match3InputHandler, BaseBehaviour, IPointerDown, IPointerUp, IPointerClick, IBeginDrag, IDrag, IEndDrag)
private:
    Point PointAt(Vec2 screen) const;
    bool MayPlay(const PointerEvent& event) const;  // it is followed, or the one that is followed rests
    Reference<FieldView> field{this};
    Point DragStart = Point::Default;  // the cell that was told last; none: no drag
    int finger = -1;
    double restsSince = 0;  // when that finger, or the last one, came down or went on
};

// The booster that the player holds. The booster bar tells which.
class Match3BoosterInput {
public:
    virtual bool IsSelectedBooster() const = 0;
    virtual bool TryApplyBooster(Point position) = 0;
    virtual bool TryApplyBooster(Point from, Point to) = 0;
    virtual void MissApplyBooster() = 0;  // the finger did what no booster is used by: says how it is

protected:
    ~Match3BoosterInput() = default;
};

// Makes selections, swaps and bonus taps of them.
class Match3InputBehaviour : public BaseBehaviour, public Match3InputController {
public:
    void Play(Match3GameController* level);  // nullptr: none, and no input

    void SetAllowedInput(bool allowed) override { allowedInput = allowed; }
    bool AllowedInput() const { return allowedInput && !forcelyLocked; }
    void DropSelection() override { DeselectChip(); }
    void DropSelection(Point point) override {
        if (selectedChip == point)
            DeselectChip();
    }

    Match3BoosterInput* boosters = nullptr;  // of the booster bar
    bool DoubleTapAllowed = true;            // a second tap on a bonus sets it off
    // Only these accept input, until they are cleared.
    void AddProcessedPoints(std::vector<Point> points) { ProcessedPoints = std::move(points); }
    void ClearProcessedPoints() { ProcessedPoints.clear(); }

    bool HasSelection() const { return !selectedChip.IsDefault(); }
    bool IsSelected(Point point) const { return selectedChip == point; }
    bool InputBlocked() const;
    bool DragLocked() const;  // a booster is held
    void SelectChipVisible(Point point);
    void OnUIClick();  // by the HUD

    COMPONENT(Match3InputBehaviour, BaseBehaviour, Match3InputController)
protected:
    void OnAwake() override;

private:
    void OnTap(Point point);
    void OnDragBegin(Point point);
    void OnDrag(Point point);
    void OnDragEnd(Point point);
    Point FindNeighbour(Point point) const;
    bool IsApplicablePoint(Point point);
    bool TryApplyBooster(Point point);
    void TrySwap(Point from, Point to);
    void SelectChip(Point point);
    void DeselectChip();
    void Press(Point point);
    const Match3::Field& Field() const;

    Self<Match3InputHandler> inputHandler{this};
    Reference<FieldView> fieldView{this};
    Match3GameController* game = nullptr;
    Point selectedChip = Point::Default;
    Ptr<ChipView> pressed;
    std::vector<Point> ProcessedPoints;
    bool allowedInput = false;
};

}
