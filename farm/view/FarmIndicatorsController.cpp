#include "farm/view/FarmIndicatorsController.h"
#include "farm/objects/animals/AnimalNameBanner.h"
#include "farm/objects/animals/AnimalView.h"

namespace Bramblewick::Farm {

void FarmIndicatorsController::SetAnimalBubblesEnabled(bool enabled) {
    for (auto* animal : animals->Animals())
        animal->Controller()->Wish().SetIndicatorEnabled(enabled);
}
void FarmIndicatorsController::SetAnimalReadyIndicatorEnabled(bool enabled) {
    for (auto* animal : animals->Animals())
        animal->Controller()->Wish().SetForceReadyIndicatorDisabled(!enabled);
}
void FarmIndicatorsController::SetVisibleNameAnimalsForPhoto(bool visible) {
    for (auto* animal : animals->Animals())
        if (auto* banner = animal->NameBanner())
            banner->SetVisibleForPhoto(visible);
}
void FarmIndicatorsController::SetAnimalBubblesVisible(bool visible) {
    for (auto* animal : animals->Animals())
        animal->ChangeIndicatorVisible(visible);
}
void FarmIndicatorsController::UpdateAnimalIndicators() {
    for (auto* animal : animals->Animals())
        animal->Controller()->Wish().UpdateIndicator();
}
void FarmIndicatorsController::HideWishIndicators() {
    for (auto* animal : animals->Animals())
        animal->StopParticle(ZoomlightKey);
}
void FarmIndicatorsController::UpdateWishIndicators() {
    HideWishIndicators();
    auto* selected = animals->SelectedAnimal();
    if (!selected || !selected->Controller())
        return;
    selected->PlayParticle(ZoomlightKey);
    if (auto* banner = selected->NameBanner())
        banner->Show();
}
void FarmIndicatorsController::HideNewAnimalPopup() {
    if (auto* dog = animals->GetAnimalByType(Info::AnimalType::Dog_Big))
        dog->HideBubble();
}

}
