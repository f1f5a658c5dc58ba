#include "farm/objects/animals/PhrasesController.h"
#include "farm/objects/animals/AnimalView.h"
#include "farm/world/terrain/CameraController.h"

namespace Bramblewick::Farm {

void PhrasesController::AnimalSayPhrase(MapObjects::Animals::AnimalView* speakingAnimal,
    Info::AnimalType phraseAnimalType, Settings::PhraseType type, Callback<> onFinish) {
    AnimalSayPhrase(
        speakingAnimal, phrases->GetRandomPhrase(type, Info::GetArchetype(phraseAnimalType)), std::move(onFinish));
}

void PhrasesController::AnimalSayPhrase(
    MapObjects::Animals::AnimalView* animal, const std::string& textKey, Callback<> onFinish) {
    if (!animal)
        return;
    if (cameraController && cameraController->IsInCamera(animal->Position()))
        animal->SayPhrase(textKey, std::move(onFinish));
    else
        animal->CanNotSayPhrase();
}

}
