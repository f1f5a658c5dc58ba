#pragma once
#include "sound/AudioManager.h"
#include "ui/WindowBehaviour.h"

namespace Bramblewick {
class TextInitializer;
}

namespace Bramblewick::Match3 {

class AnimalBoosterSettings;

// "The pigs can help you in the levels now!" Data: an AnimalBoosterUnlockViewData.
class AnimalBoosterUnlockWindow : public WindowBehaviour {
public:
    void Initialize(const std::any& data) override;
    std::any ExampleData() const override;
    COMPONENT(AnimalBoosterUnlockWindow, WindowBehaviour)
    REFLECT(AnimalImage, AbilityImage, DescriptionText, AbilityNameText, confirmText, confirmTextKeys)
private:
    Engine::Link<Engine::Image> AnimalImage{this}, AbilityImage{this};
    Engine::Link<TextInitializer> DescriptionText{this}, AbilityNameText{this}, confirmText{this};
    std::vector<std::string> confirmTextKeys;  // one of them at a time
    Engine::Dependency<AudioManager> audioManager{this};
    Engine::Dependency<AnimalBoosterSettings> settings{this};
};

}
