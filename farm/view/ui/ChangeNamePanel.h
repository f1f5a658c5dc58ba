#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Widgets.h"
#include "farm/world/AnimalSettings.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Offered.h"
#include "ui/elements/CanvasGroupHandler.h"
#include "ui/elements/Indicators.h"

namespace Bramblewick {
class ButtonBackController;
}

namespace Bramblewick::Farm {
class FarmControllerAnimalHandler;
}

namespace Bramblewick::Farm::UI {

// Where an animal gets its name.
class ChangeNamePanel : public BaseBehaviour {
public:
    Engine::Event<const std::string&> NameChanged;
    Engine::Event<> RenameConfirmed;
    Engine::Event<const std::string&> NameTyped;  // to be shown; it isn't given yet

    void Init(const Settings::FarmAnimalSettingsItem* settings);  // of the animal's kind: its names to draw from
    void Show();
    void Hide();  // a name that is being typed is kept
    void RandomizeName();
    void AutoRename();
    void ChangeName(const std::optional<std::string>& name = {});  // none: what stands in the field
    void UpdateName(const std::string& name);
    void ConfirmName();
    void EditName() { renameText->Focus(); }

    COMPONENT(ChangeNamePanel, BaseBehaviour)
protected:
    void OnAwake() override;
    void OnUpdate() override;

private:
    void Keep();  // what has been typed, once the player pauses, or however he leaves the field
    Engine::Self<CanvasGroupHandler> fade{this};
    Engine::Child<Engine::Button> randomizeButton{this, "RandomizeNameButton"};
    Engine::Child<Engine::Button> renameConfirmButton{this, "ConfirmButton"};
    Engine::Child<Engine::Button> editNameButton{this, "EditNameButton"};
    Engine::Child<FocusableInputField> renameText{this, "RenameText"};
    Dependency<ButtonBackController> buttonBackController{this};
    Offered<FarmControllerAnimalHandler> animals{this, "MyFarm"};
    const Settings::FarmAnimalSettingsItem* ownerSettings = nullptr;
    std::string known;  // the name that others have heard of
    Engine::Tween keeping;
    bool shown = false;
};

}
