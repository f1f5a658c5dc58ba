#include "tutorial/TutorialBuilder.h"
#include "tutorial/FarmTutorialPanel.h"
#include "ui/elements/CameraUtils.h"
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
    arrowFollows = false;
    ArrowPosition = position;
    ArrowRotation = rotation;
    ArrowType = type;
    return *this;
}

Self& TutorialBuilder::SetArrowAtTarget(Tutorial::ArrowType type) {
    SetupArrow({0, 0}, 0, type);
    arrowFollows = true;
    return *this;
}

Self& TutorialBuilder::SetHandAnimation(std::vector<Vec2> points, float length, float angle) {
    HandAngle = angle;
    HandAnimation = std::move(points);
    HandAnimationLength = length;
    return *this;
}

Self& TutorialBuilder::SetupFlashLight(Vec2 position, Vec2 size, float angle, Tutorial::FlashLightType type) {
    FlashLightEnabled = true;
    lightFollows = false;
    FlashLightPosition = position;
    FlashLightSize = size;
    FlashLightAngle = angle;
    FlashLightType = type;
    LitCells.clear();
    return *this;
}

Self& TutorialBuilder::SetupCellsLight(Vec2 position, Vec2 size, std::vector<Match3::Point> cells) {
    SetupFlashLight(position, size, 0, Tutorial::FlashLightType::Default);
    LitCells = std::move(cells);
    return *this;
}

Self& TutorialBuilder::SetupInteractionZone(ZoneMode mode, Vec2 position, Engine::SceneObject* target) {
    InteractionMode = mode;
    InteractionZonePosition = position;
    InteractionLockTarget = target;
    Followed = nullptr;
    return *this;
}

Self& TutorialBuilder::PointAt(
    Engine::SceneObject* target, const std::string& name, ZoneMode mode, Tutorial::FlashLightType light) {
    if (!target || !target->ActiveInHierarchy() || !target->rect()) {
        MissingTarget = name;
        return *this;
    }
    if (!FlashLightEnabled) {
        SetupFlashLight({0, 0}, {0, 0}, 0, light);
        lightFollows = true;
    }
    SetupInteractionZone(mode, {0, 0}, target);
    Followed = target;
    Follow();
    return *this;
}

void TutorialBuilder::Follow() {
    auto& target = *Followed;
    Engine::Canvas::Of(target)->Layout();  // it may be new
    auto& rect = target.rect()->rect;
    auto at = [&](Vec2 point) { return Vec2(target.ToWorld({point, 0})); };  // on a canvas that is the screen
    auto middle = at(rect.Center());
    InteractionZonePosition = middle;
    InteractionZoneSize = {rect.width, rect.height};
    if (lightFollows) {
        auto& lit = Lit ? *Lit : target;
        auto& whole = lit.rect()->rect;
        FlashLightPosition = Vec2(lit.ToWorld({whole.Center(), 0}));
        FlashLightSize = {whole.width, whole.height};
        float shorter = std::min(whole.width, whole.height), longer = std::max(whole.width, whole.height);
        if (FlashLightType == Tutorial::FlashLightType::Circle && longer > shorter * 1.15f)
            FlashLightType = Tutorial::FlashLightType::Default;  // no egg
    }
    if (!arrowFollows)
        return;
    // From the side where there is more room: from above or below, and from the left or right at something high.
    auto room = CameraUtils::GetGameSize(target.world()) - middle;
    bool upright = rect.width >= rect.height * 0.6f;
    Vec2 way = upright ? Vec2(0, room.y < middle.y ? 1 : -1) : Vec2(room.x < middle.x ? 1 : -1, 0);
    float reach = ArrowType == Tutorial::ArrowType::Large ? 180.0f : 120.0f;  // half its length, and how far it rocks
    ArrowPosition = at(rect.Center() - way * (InteractionZoneSize * 0.5f + reach));
    ArrowRotation = upright ? way.y * 90 : way.x > 0 ? 0.0f : 180.0f;
}

Self& TutorialBuilder::SetDisableInputCooldown(float seconds) {
    DisableInputCooldown = std::clamp(seconds, 0.0f, 10.0f);
    return *this;
}

}
