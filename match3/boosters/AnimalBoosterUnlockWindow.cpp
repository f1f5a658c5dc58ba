/*
 * Fills the window that announces an animal's booster from the record passed in as std::any, and
 * plays its sound. Another type of data ends in Corrupted() before anything is shown.
 */
#include "match3/boosters/AnimalBoosterUnlockWindow.h"
#include "match3/boosters/AnimalBoosterSettings.h"
#include "text/TextInitializer.h"

namespace Bramblewick::Match3 {

void AnimalBoosterUnlockWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    // Given a pointer, any_cast answers a wrong type with nullptr instead of throwing.
    auto* view = std::any_cast<AnimalBoosterUnlockViewData>(&data);
    if (!view)
        return Corrupted();
    audioManager->PlaySound("farm_animal_booster_unlock_window");
    // AnimalBoosters passes a default record for a kind without a row in the settings; pictures
    // and texts then stay untouched.
    if (view->IsDefault())
        return;
    AnimalImage->sprite = view->AnimalIcon;
    AnimalImage->object().rect()->anchoredPosition = view->Position;
    AnimalImage->object().rect()->sizeDelta = view->Size;
    AbilityImage->sprite = view->AbilityIcon;
    DescriptionText->Show(view->DescriptionKey);
    AbilityNameText->Show(view->AbilityNameKey);
    if (!confirmTextKeys.empty())
        confirmText->Show(world().random.Pick(confirmTextKeys));
}

std::any AnimalBoosterUnlockWindow::ExampleData() const { return settings->UnlockViewData.at(3); }

}
