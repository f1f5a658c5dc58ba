#pragma once
#include "farm/objects/animals/AnimalPhrases.h"
#include "framework/core/Callback.h"
#include "framework/core/Reference.h"

namespace Bramblewick::Farm {

namespace Camera {
class CameraController;
}
namespace MapObjects::Animals {
class AnimalView;
}

// Lets an animal speak when the player can see it; else it is told that it can't, and goes on with its life.
class PhrasesController : public Engine::Object {
public:
    // phraseAnimalType chooses the words, which may be another's. They are never the same twice in a row.
    void AnimalSayPhrase(MapObjects::Animals::AnimalView* speakingAnimal, Info::AnimalType phraseAnimalType,
        Settings::PhraseType type, Callback<> onFinish);
    void AnimalSayPhrase(MapObjects::Animals::AnimalView* animal, const std::string& textKey, Callback<> onFinish);

private:
    Dependency<Settings::AnimalPhrases> phrases{this};
    Reference<Camera::CameraController> cameraController{this};
    std::string lastKey;
};

}
