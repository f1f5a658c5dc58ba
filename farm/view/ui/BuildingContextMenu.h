#pragma once
#include "engine/ui/Canvas.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Callback.h"
#include "framework/core/Reference.h"

namespace Bramblewick::Farm::MapObjects::Buildings {
class BuildingView;
}

namespace Bramblewick::Farm::UI {

using MapObjects::Buildings::BuildingView;

enum class BuildingMenuMode : std::int32_t { Standard, Placing, Animal, Persistent_Building };
ENUM(BuildingMenuMode, Standard, Placing, Animal, Persistent_Building)
enum class BuildingMenuButtonType : std::int32_t {
    Move,
    PlacingApply,
    PlacingCancel,
    Detail,
    AnimalShop,
    PutToInventory
};
ENUM(BuildingMenuButtonType, Move, PlacingApply, PlacingCancel, Detail, AnimalShop, PutToInventory)

// Who hears the buttons of all menus in the scene: the first menu that was activated.
struct BuildingMenuPresses : Engine::Object {
    Callback<BuildingMenuButtonType> OnPressAction;
};

// One button; it shows itself in some of the menu's modes only.
class BuildingContextMenuButton : public BaseBehaviour {
public:
    using ButtonType = BuildingMenuButtonType;
    ButtonType currentType{};
    std::vector<BuildingMenuMode> modes;
    bool IsShow = false;

    void Show(BuildingMenuMode menuMode, const Callback<>& onComplete);  // another mode: onComplete isn't called
    void Hide(const Callback<>& onComplete);
    void OnPressBtnEvent();
    COMPONENT(BuildingContextMenuButton, BaseBehaviour)
    REFLECT(currentType, modes)
protected:
    void OnAwake() override;

private:
    Reference<BuildingMenuPresses> presses{this};
};

// Round buttons over a building, which they follow. Nobody opens them yet; who does is told which one was pressed:
//     menu->OnClickButtonAction = {this, [this](auto button, BuildingView* building) { … }};
//     menu->Activate(building, BuildingContextMenu::Mode::Standard);
//     menu->Show();
class BuildingContextMenu : public BaseBehaviour {
public:
    using Mode = BuildingMenuMode;
    Callback<BuildingMenuButtonType, BuildingView*> OnClickButtonAction;

    void Activate(BuildingView& owner, Mode mode);
    void Show(Callback<> onComplete = {});  // nothing happens in edit mode
    void Hide(const Callback<>& onComplete = {});
    bool IsItEditMode() const { return isItEditMode; }
    void SetIsItEditMode(bool value);  // hides it
    void SetInteractable(bool value) { canvasGroup->interactable = canvasGroup->blocksRaycasts = value; }
    COMPONENT(BuildingContextMenu, BaseBehaviour)
    REFLECT(btns)
protected:
    void OnLateUpdate() override;

private:
    void OnClickButton(BuildingMenuButtonType type) { OnClickButtonAction(type, ownerTransform.get()); }
    std::vector<Engine::Link<BuildingContextMenuButton>> btns;
    Engine::Self<Engine::CanvasGroup> canvasGroup{this};
    Reference<BuildingMenuPresses> presses{this};
    Engine::Ptr<BuildingView> ownerTransform, previousOwnerTransform;
    Mode currentMode{};
    bool isItEditMode = false, isShown = false;
};

}
