#include "farm/objects/animals/PhrasesController.h"
#include "engine/anim/Tween.h"
#include "farm/objects/animals/AnimalView.h"
#include "farm/world/terrain/CameraController.h"

namespace Bramblewick::Farm {

void PhrasesController::AnimalSayPhrase(MapObjects::Animals::AnimalView* speakingAnimal,
    Info::AnimalType phraseAnimalType, Settings::PhraseType type, Callback<> onFinish) {
    auto keys = phrases->GetPhraseList(type, Info::GetArchetype(phraseAnimalType));
    if (auto again = std::ranges::find(keys, lastKey); again != keys.end() && keys.size() > 1)
        keys.erase(again);
    lastKey = ChanceForShow(*this).Pick(keys);
    AnimalSayPhrase(speakingAnimal, lastKey, std::move(onFinish));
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
