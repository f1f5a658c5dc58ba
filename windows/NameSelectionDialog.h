#pragma once
#include "ui/WindowBehaviour.h"

namespace Bramblewick {

// A name for an animal: typed, or one of those that its kind usually has.
class NameSelectionDialog : public WindowBehaviour {
public:
    struct Data {
        std::string name;                       // the present one
        std::vector<std::string> DefaultNames;  // keys of texts
        Callback<const std::string&> SetName = {};
    };
    void Initialize(const std::any& data) override;
    std::any ExampleData() const override;
    COMPONENT(NameSelectionDialog, WindowBehaviour)
    REFLECT(nameInputField, okButton, randomizeButton, cancelButton)
private:
    void Randomize();
    void Confirm();
    Engine::Link<Engine::InputField> nameInputField{this};
    Engine::Link<Engine::Button> okButton{this}, randomizeButton{this}, cancelButton{this};
    Data currentData;
};

// A row of stars, so many of them shining.
class StarsSubPanel : public Engine::Component {
public:
    void SetCount(int countStars);
    COMPONENT(StarsSubPanel, Engine::Component)
    REFLECT(allStarsList, sprStarActive, sprStarNotActive)
private:
    std::vector<Engine::Link<Engine::Image>> allStarsList;
    Engine::SpriteRef sprStarActive, sprStarNotActive;
};

}
