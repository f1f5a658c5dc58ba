#pragma once
#include "match3/view/cells/CellView.h"
#include "match3/view/FieldView.h"

namespace Bramblewick::Match3::View {

class FieldCells;
class HintOutlineFXBehaviour;

// The corners round a move's cells, in half cells (row, column), in the order of a walk round them.
std::vector<Vec2> HintOutline(const MatchLine& move);

// Shows a possible move: by itself after a while, again and again, or for as long as a tutorial wants it.
class FieldHints : public BaseBehaviour {
public:
    // Does nothing while a tutorial's hint is shown.
    void CascadeFinished(const MatchLine& possibleMove, bool shouldOutline);
    void HideHint();
    void ShowHintTutorial(const MatchLine& move);
    void HideHintTutorial();
    void ShowHintOutline(const MatchLine& move);
    void HideHintOutline();
    bool ShowingTutorial() const { return showingTutorial; }
    COMPONENT(FieldHints, BaseBehaviour)
private:
    Engine::Routine Pulse(MatchLine move, bool outline);
    Parent<FieldView> view{this};
    Self<FieldCells> cells{this};
    bool showingTutorial = false;
    RoutineHandle hintDelayRoutine;
    std::vector<Ptr<ChipView>> hintedChipViews;
    std::vector<Ptr<CellView>> hintedCellViews;
    std::vector<Ptr<HintOutlineFXBehaviour>> hintOutlineFX;
};

}
