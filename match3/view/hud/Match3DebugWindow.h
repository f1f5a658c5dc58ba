#pragma once
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Bramblewick::Match3::View {

class MatchLevel;

// For developers, over a running level: win it, lose it, or five more moves. The console's "Match3Debug" opens it.
class Match3DebugWindow : public BaseBehaviour, public Engine::IPointerClick {
public:
    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }
    void Win();
    void Lose();
    void AddMoves();
    void OnPointerClick(Engine::PointerEvent&) override {}  // keeps taps from the board
    COMPONENT(Match3DebugWindow, BaseBehaviour, Engine::IPointerClick)
    REFLECT(win, lose, addMoves)
protected:
    void OnAwake() override;

private:
    void SetShown(bool shown);
    Reference<MatchLevel> level{this};
    Engine::Link<Engine::Button> win{this}, lose{this}, addMoves{this};
};

}
