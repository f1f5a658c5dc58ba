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

static std::string WithoutSpaces(std::string text) {
    for (std::string_view space : {" ", "\u00A0", "\u3000"})
        for (auto at = text.find(space); at != std::string::npos; at = text.find(space, at))
            text.erase(at, space.size());
    return text;
}

void FocusableInputField::OnText(const std::string& utf8) {
    const auto letters = WithoutSpaces(utf8);
    if (letters != utf8)
        onRefused();
    if (letters.empty())
        return;
    if (!std::exchange(allSelected, false))
        return InputField::OnText(letters);
    const auto old = std::exchange(text, "");
    InputField::OnText(letters);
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

std::string FocusableInputField::Name() const { return WithoutSpaces(text); }

void FocusableInputField::Shake() {
    Engine::Tween::KillAll(object(), true);
    Engine::Tween::PunchPosition(object(), {24, 0, 0}, 0.4f, 8).RealTime();
}

}
