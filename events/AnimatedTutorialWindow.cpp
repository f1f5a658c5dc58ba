#include "events/AnimatedTutorialWindow.h"
#include "text/Strings.h"
#include "tutorial/AnimatedTutorialController.h"
#include "tutorial/match3/LevelFilm.h"

namespace Bramblewick::Events {

void AnimatedTutorialWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    auto* given = std::any_cast<Tutorial::AnimatedTutorial>(&data);
    auto* source = given ? world().scenes.FindTemplate(given->Template) : nullptr;
    if (!source)
        return Corrupted();
    if (film)
        film->Destroy();  // of the last opening
    film = world().scenes.Instantiate(*source, tutorialContainer.get());
    if (auto* level = film->GetComponent<Tutorial::LevelFilm>())
        level->Play(Lower(given->Identifier));
    title->SetText(Strings::Of(world()).Get("animated_tutorial_title_" + Lower(given->Identifier)));
}

std::any AnimatedTutorialWindow::ExampleData() const {
    return Tutorial::AnimatedTutorial{"Roll_Back", "events/RollBack"};
}

}
