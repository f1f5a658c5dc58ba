#pragma once
#include "ui/WindowBehaviour.h"

namespace Bramblewick {
class TextInitializer;
}

namespace Bramblewick::Match3 {

class Match3LivesController;
struct PlayedLevel;

// Leaving a level that has begun costs its life. Submit leaves, cancel plays on.
class Match3ConfirmExitWindow : public WindowBehaviour {
public:
    void Show() override;
    COMPONENT(Match3ConfirmExitWindow, WindowBehaviour)
    REFLECT(heartsBefore, heartsAfter, description)
private:
    Engine::Link<Engine::Text> heartsBefore{this}, heartsAfter{this};
    Engine::Link<TextInitializer> description{this};
    Engine::Dependency<Match3LivesController> lives{this};
    Engine::Dependency<PlayedLevel> match3{this};
};

}
