#pragma once
#include "tutorial/TutorialBlock.h"

namespace Bramblewick::Farm {
class FarmControllerAnimalHandler;
class FarmViewAnimalsInfo;
namespace Camera {
class CameraController;
}
namespace MapObjects::Animals {
class AnimalView;
enum class PhraseType : std::int32_t;
}
namespace Settings {
class AnimalPhrases;
}
}
namespace Bramblewick {
struct SagaInfo;
}

namespace Bramblewick::Tutorial {

// What the dogs and animals say of the player's doings, again and again: this block never ends.
class AnimalInteractions : public TutorialBlock {
    using AnimalView = Farm::MapObjects::Animals::AnimalView;
    using PhraseType = Farm::MapObjects::Animals::PhraseType;
    void InitImpl() override;
    void CheckTriggersImpl() override;
    bool Take(const std::string& trigger, bool again = true);  // whether it is ready; again: waits for the next time

    void RemindOfBlocker();
    void ExplainNoLives();
    bool CommentUpgrade(PhraseType phrase);  // false: nothing has grown
    void Greet(PhraseType phrase);
    void LetDogSay(const std::string& text, const std::string& trigger);

    bool IsInView(AnimalView* animal) const;
    AnimalView* Dog() const;

    Dependency<Farm::FarmControllerAnimalHandler> farmAnimals{this, "MyFarm"};
    Reference<Farm::FarmViewAnimalsInfo> animals{this};
    Reference<Farm::Camera::CameraController> camera{this};
    Dependency<SagaInfo> saga{this};
    Dependency<Farm::Settings::AnimalPhrases> phrases{this};
};

}
