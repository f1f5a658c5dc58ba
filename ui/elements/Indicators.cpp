#include "ui/elements/Indicators.h"
#include "engine/anim/Tween.h"
#include "engine/input/Input.h"

namespace Bramblewick {

constexpr int selectAllKey = 1;
constexpr float selectionMargin = 16;  // beside the first and the last letter

void NotificationIndicator::SetNumber(int number) {
    Show(number > 0);
    if (changeText && text)
        text->SetText(std::to_string(number));
}

void FocusableInputField::OnAwake() {
    InputField::OnAwake();
    onRefused.Add(this, [this] { Shake(); });
}

void FocusableInputField::Focus() {
    if (!Focused())
        SelectAll(true);
    InputField::Focus();
}

void FocusableInputField::OnPointerDown(Engine::PointerEvent&) {
    if (Focused())
        SelectAll(false);  // a second touch: to write on
    Focus();
    onPointerDown();
}

void FocusableInputField::OnText(const std::string& utf8) {
    if (!std::exchange(allSelected, false))
        return InputField::OnText(utf8);
    const auto old = std::exchange(text, "");
    InputField::OnText(utf8);
    if (text.empty()) {  // refused
        SetText(old, false);
        SelectAll(true);
    }
}

void FocusableInputField::OnKey(int key) {
    if (key == selectAllKey)
        SelectAll(true);
    else if (key == Engine::Input::backspaceKey && std::exchange(allSelected, false))
        SetText("");
    else
        InputField::OnKey(key);
}

void FocusableInputField::OnFocusLost() {
    InputField::OnFocusLost();
    allSelected = false;
    onLeft();
}

void FocusableInputField::OnUpdate() {
    InputField::OnUpdate();
    if (!selection || !label)
        return;
    if (selection->ActiveSelf() != allSelected)
        selection->SetActive(allSelected);
    if (!allSelected)
        return;
    const Engine::Vec2 from = label->Layout().CaretAt(0), to = label->Layout().CaretAt(text.size());
    selection->SetLocalPosition(label->object().localPosition() + Engine::Vec3((from + to) / 2.0f, 0));
    selection->rect()->sizeDelta.x = to.x - from.x + selectionMargin;
}

std::string FocusableInputField::Name() const {
    auto name = text;
    for (std::string_view space : {" ", "\u00A0", "\u3000"})
        for (auto at = name.find(space); at != std::string::npos; at = name.find(space, at))
            name.erase(at, space.size());
    return name;
}

void FocusableInputField::Shake() {
    Engine::Tween::KillAll(object(), true);
    Engine::Tween::PunchPosition(object(), {24, 0, 0}, 0.4f, 8).RealTime();
}

}
