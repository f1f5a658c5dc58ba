#pragma once
#include "ui/WindowBehaviour.h"

namespace Bramblewick {
class TextInitializer;
}

namespace Bramblewick::Match3 {

class Match3LivesController;
struct PlayedLevel;

// Leaving a level that has begun costs all that was done in it and, when the data is true, its life. Submit leaves,
// cancel plays on.
class Match3ConfirmExitWindow : public WindowBehaviour {
public:
    void Initialize(const std::any& data) override;
    std::any ExampleData() const override { return true; }
    COMPONENT(Match3ConfirmExitWindow, WindowBehaviour)
    REFLECT(lost, kept, heartsBefore, heartsAfter, description)
private:
    Engine::Link<Engine::SceneObject> lost{this}, kept{this};  // the life: how many are left, or that it stays
    Engine::Link<Engine::Text> heartsBefore{this}, heartsAfter{this};
    Engine::Link<TextInitializer> description{this};
    Engine::Dependency<Match3LivesController> lives{this};
    Engine::Dependency<PlayedLevel> match3{this};
};

}
