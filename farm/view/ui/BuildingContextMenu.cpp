#include "farm/view/ui/BuildingContextMenu.h"
#include "engine/render/Camera.h"
#include "engine/ui/Widgets.h"
#include "farm/objects/buildings/BuildingView.h"

namespace Bramblewick::Farm::UI {

// ---- one button ----
void BuildingContextMenuButton::OnAwake() {
    GetComponent<Engine::Button>()->onClick.Add(this, [this] { OnPressBtnEvent(); });
}

void BuildingContextMenuButton::Show(BuildingMenuMode menuMode, const Callback<>& onComplete) {
    if (std::ranges::find(modes, menuMode) == modes.end())
        return;
    object().SetActive(true);
    IsShow = true;
    onComplete();
}

void BuildingContextMenuButton::Hide(const Callback<>& onComplete) {
    IsShow = false;
    object().SetActive(false);
    onComplete();
}

void BuildingContextMenuButton::OnPressBtnEvent() { presses->OnPressAction(currentType); }

// ---- the menu ----
void BuildingContextMenu::Activate(BuildingView& owner, Mode mode) {
    if (!presses->OnPressAction)
        presses->OnPressAction = {this, [this](BuildingMenuButtonType type) { OnClickButton(type); }};
    currentMode = mode;
    previousOwnerTransform = ownerTransform;
    ownerTransform = &owner;
}

void BuildingContextMenu::Show(Callback<> onComplete) {
    if (isItEditMode)
        return;
    if (previousOwnerTransform)
        return Hide({this, [this, onComplete] {
                         previousOwnerTransform = nullptr;
                         Show(onComplete);
                     }});
    isShown = true;
    if (btns.empty())
        return onComplete();
    for (auto& button : btns)
        button->Show(currentMode, &button == &btns.front() ? onComplete : nullptr);
}

void BuildingContextMenu::Hide(const Callback<>& onComplete) {
    isShown = false;
    std::vector<BuildingContextMenuButton*> shown;
    for (auto& button : btns)
        if (button->IsShow)
            shown.push_back(button.get());
    for (auto* button : shown)
        button->Hide({});
    onComplete();
}

void BuildingContextMenu::SetIsItEditMode(bool value) {
    isItEditMode = value;
    if (isShown)
        Hide();
}

void BuildingContextMenu::OnLateUpdate() {
    auto* camera = Engine::Camera::Main(world());
    if (ownerTransform && camera)
        object().SetWorldPosition({Engine::Vec2(camera->WorldToScreen(ownerTransform->Position())), 0});
}

}
