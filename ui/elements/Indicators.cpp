#include "ui/elements/Indicators.h"
#include "engine/anim/Tween.h"

namespace Bramblewick {

void NotificationIndicator::SetNumber(int number) {
    Show(number > 0);
    if (changeText && text)
        text->SetText(std::to_string(number));
}

void FocusableInputField::OnAwake() {
    InputField::OnAwake();
    onRefused.Add(this, [this] { Shake(); });
}

void FocusableInputField::Shake() {
    Engine::Tween::KillAll(object(), true);
    Engine::Tween::PunchPosition(object(), {24, 0, 0}, 0.4f, 8).RealTime();
}

}
