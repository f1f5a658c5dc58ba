/*
 * Fills the level button and wires its click, which first asks the progress object to start the
 * level and then raises OnClicked. UpdateData runs once here before the button is first shown or
 * hidden.
 */
#include "events/adventure/ui/AdventureMatch3LevelButton.h"
#include "content/UserGroup.h"
#include "events/adventure/AdventureProgress.h"
#include "match3/mechanics/Module.h"
#include "text/TextInitializer.h"

namespace Bramblewick::Events {

void AdventureMatch3LevelButton::OnStart() {
    button->onClick.Add(this, [this] {
        progress->StartLevel();
        OnClicked();
    });
    UpdateData();
    ShowIfPossible();
}

bool AdventureMatch3LevelButton::CanShow() const { return !progress->IsEventFinished(); }

void AdventureMatch3LevelButton::UpdateData() {
    levelIndex->SetParameters({std::to_string(progress->Level())});
    levelIndex->Fill();
    // Whether a level is hard depends on the player's user group too, not on its number alone.
    hardLevelImage->SetActive(design->difficulty.IsHardLevel(true, progress->Level(), UserGroup::Of(world()).Value()));
}

}
