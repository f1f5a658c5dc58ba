/*
 * Keeps two lists of animal types, those already shown in the book and those grown since, and
 * opens the book with both. Events of the animal handler fill the lists, and ShowWindow moves what
 * was unseen over to the seen ones. A notice that can't be shown away from the farm stays in
 * isAwaited until onFarmLoaded asks again.
 */
#include "farm/view/ui/AnimalCollectionController.h"
#include "farm/view/ui/AnimalCollectionWindow.h"
#include "framework/core/Tools.h"
#include "ui/FarmViewEvents.h"
#include "ui/UiManager.h"

namespace Bramblewick::Farm::AnimalCollection {

void AnimalCollectionController::OnInjected() {
    animalController->OnAnimalsInitialized.Add(this, [this] {
        // The same farm initialized again keeps its news; for another farm, animals already grown
        // count as seen.
        if (std::exchange(farm, generalInfo->ActiveFarm()) == generalInfo->ActiveFarm())
            return;
        unseenAnimalTypes.clear();
        seenAnimalTypes = GetFullyUpgradedAnimals();
    });
    animalController->OnAnimalUpgraded.Add(this, [this](AnimalType) {
        unseenAnimalTypes.clear();
        for (auto type : GetFullyUpgradedAnimals())
            if (std::ranges::find(seenAnimalTypes, type) == seenAnimalTypes.end() &&
                std::ranges::find(unseenAnimalTypes, type) == unseenAnimalTypes.end())
                unseenAnimalTypes.push_back(type);
    });
    loader->onFarmLoaded.Add(this, [this] {
        if (isAwaited)  // he has left before it came
            NotifyAnimalFullyUpgraded();
    });
}

bool AnimalCollectionController::IsEnabled() const { return featureManager->IsFeatureEnabled(settings->checkFeature); }

std::vector<Info::AnimalType> AnimalCollectionController::GetFullyUpgradedAnimals() const {
    std::vector<AnimalType> grown;
    for (auto* animal : animalController->FarmAnimals())
        if (animal->IsFullyUpgraded())
            grown.push_back(animal->Info().Type);
    return grown;
}

void AnimalCollectionController::ShowWindow(Callback<> onClose) {
    uiManager->ShowDialogWindow(settings->windowName,
        {.Data = AnimalCollectionWindow::Data(unseenAnimalTypes, seenAnimalTypes),
            .CloseOnClick = true,
            .OnCloseCallback = std::move(onClose)},
        TargetDialog::NEW);
    isAwaited = false;
    // The window's Data has its own copies by now, so the lists can change while it is open.
    unseenAnimalTypes.clear();
    seenAnimalTypes = GetFullyUpgradedAnimals();
}

void AnimalCollectionController::NotifyAnimalFullyUpgraded() {
    isAwaited = IsEnabled() && !unseenAnimalTypes.empty();
    if (!isAwaited || !Tools::IsFarmScene(world().scenes.ActiveScene()))
        return;
    // The flag is read when the event's turn comes: of two queued events the first opens the book
    // and clears it, the second just calls done.
    auto show = [this](Callback<> done) { isAwaited ? ShowWindow(done) : done(); };  // once for several animals
    eventQueue->AddEvent(
        std::make_unique<ShowDialogWindowEvent>(Callback<Callback<>>{this, show}, settings->WindowEventPriority));
}

void AnimalCollectionButton::OnStart() {
    object().SetActive(controller->IsEnabled());
    button->onClick.Add(this, [this] { controller->ShowWindow(); });
}

}
