#include "match3/view/hud/Match3DebugWindow.h"
#include "engine/console/Console.h"
#include "match3/view/MatchLevel.h"

namespace Bramblewick::Match3::View {

void Match3DebugWindow::OnAwake() {
    win->onClick.Add(this, [this] { Win(); });
    lose->onClick.Add(this, [this] { Lose(); });
    addMoves->onClick.Add(this, [this] { AddMoves(); });
    Engine::Console::Of(*this).Add(this, "Match3Debug", "Win, lose, or more moves", [this] { Show(); });
    Hide();
}

void Match3DebugWindow::SetShown(bool shown) {
    for (auto& child : object().children())
        child->SetActive(shown);
}

void Match3DebugWindow::Win() {
    if (auto* game = level->Game())
        game->DebugWin();
    Hide();
}

void Match3DebugWindow::Lose() {
    if (auto* game = level->Game())
        game->DebugLose();
    Hide();
}

void Match3DebugWindow::AddMoves() {
    if (auto* game = level->Game())
        game->DebugAddMoves();
    Hide();
}

}
