#include "tutorial/TutorialBuilder.h"
#include "tutorial/FarmTutorialPanel.h"
#include <algorithm>

namespace Bramblewick::Tutorial {

using Self = TutorialBuilder;

TutorialBuilder::TutorialBuilder(FarmTutorialPanel& panel) : tutorialPanel(&panel) {}

void TutorialBuilder::Show() {
    if (tutorialPanel)
        tutorialPanel->EnqueueBuilder(*this);
}

Self& TutorialBuilder::SetupArrow(Vec2 position, float rotation, Tutorial::ArrowType type) {
    ArrowEnabled = true;
    ArrowPosition = position;
    ArrowRotation = rotation;
    ArrowType = type;
    return *this;
}

Self& TutorialBuilder::SetHandAnimation(std::vector<Vec2> points, float length) {
    HandAnimation = std::move(points);
    HandAnimationLength = length;
    return *this;
}

Self& TutorialBuilder::SetupFlashLight(Vec2 position, Vec2 size, float angle, Tutorial::FlashLightType type) {
    FlashLightEnabled = true;
    FlashLightPosition = position;
    FlashLightSize = size;
    FlashLightAngle = angle;
    FlashLightType = type;
    return *this;
}

Self& TutorialBuilder::SetupInteractionZone(ZoneMode mode, Vec2 position, Engine::SceneObject* target) {
    InteractionMode = mode;
    InteractionZonePosition = position;
    InteractionLockTarget = target;
    return *this;
}

Self& TutorialBuilder::PointAt(
    Engine::SceneObject* target, const std::string& name, ZoneMode mode, Tutorial::FlashLightType light) {
    if (!target || !target->ActiveInHierarchy() || !target->rect()) {
        MissingTarget = name;
        return *this;
    }
    Engine::Canvas::Of(*target)->Layout();  // it may be new
    auto& rect = target->rect()->rect;
    auto middle = Vec2(target->ToWorld({rect.Center(), 0}));  // on a canvas that is the place on the screen
    InteractionZoneSize = {rect.width, rect.height};
    if (!FlashLightEnabled)
        SetupFlashLight(middle, InteractionZoneSize, 0, light);
    return SetupInteractionZone(mode, middle, target);
}

Self& TutorialBuilder::SetDisableInputCooldown(float seconds) {
    DisableInputCooldown = std::clamp(seconds, 0.0f, 10.0f);
    return *this;
}

}
