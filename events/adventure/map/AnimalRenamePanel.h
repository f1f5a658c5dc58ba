#pragma once
#include "farm/view/ui/ChangeNamePanel.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Callback.h"

namespace Bramblewick::Farm::Info {
struct AnimalInfo;
}

namespace Bramblewick::Events {

// Where an animal that was bought in the adventure gets its name.
class AnimalRenamePanel : public BaseBehaviour {
public:
    // It has a name at once, drawn from those of its kind.
    void StartRenaming(
        const Farm::Info::AnimalInfo& animal, Callback<const std::string&> onNameChanged, Callback<> onConfirmed);
    void Show() { renamePanel->Show(); }
    void Hide();  // and nobody is told any more
    COMPONENT(AnimalRenamePanel, BaseBehaviour)
private:
    Engine::Child<Farm::UI::ChangeNamePanel> renamePanel{this};
    Engine::Dependency<Farm::Settings::FarmAnimalSettings> farmAnimalSettings{this};
};

}
