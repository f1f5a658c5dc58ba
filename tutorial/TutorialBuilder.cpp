#include "tutorial/TutorialBuilder.h"
#include "engine/anim/Animator.h"
#include "engine/scene/SceneManager.h"
#include "text/Strings.h"
#include "tutorial/FarmTutorialPanel.h"
#include "ui/elements/CameraUtils.h"
#include "ui/elements/FreePlace.h"
#include <algorithm>
#include <array>

namespace Bramblewick::Tutorial {

using Self = TutorialBuilder;

TutorialBuilder::TutorialBuilder(FarmTutorialPanel& panel)
    : tutorialPanel(&panel), screenSize(CameraUtils::GetGameSize(panel.world())) {}

void TutorialBuilder::Show() {
    if (tutorialPanel)
        tutorialPanel->EnqueueBuilder(*this);
}

Self& TutorialBuilder::SetKey(std::string key) {
    PopupKey = std::move(key);
    Translate();
    return *this;
}

void TutorialBuilder::Translate() {
    if (tutorialPanel && !PopupKey.empty())
        PopupText = Strings::Of(tutorialPanel->world()).Get(PopupKey);
}

Self& TutorialBuilder::SetPlaces(Callback<TutorialBuilder&> find) {
    findPlaces = std::move(find);
    findPlaces(*this);
    return *this;
}

bool TutorialBuilder::FitScreen() {
    auto& world = tutorialPanel->world();
    const Vec2 now = CameraUtils::GetGameSize(world);
    if (now == screenSize)
        return false;
    for (auto& root : world.scenes.Roots())
        for (auto* canvas : root->GetComponentsInChildren<Engine::Canvas>())
            canvas->Layout();
    ScreenPosition *= now / std::exchange(screenSize, now);
    findPlaces(*this);
    if (Followed)
        Follow();
    return true;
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
    handFollows = false;
    HandAngle = angle;
    HandAnimation = std::move(points);
    HandAnimationLength = length;
    return *this;
}

Self& TutorialBuilder::SetHandAtTarget() {
    SetHandAnimation({InteractionZonePosition, InteractionZonePosition}, 0);
    handFollows = true;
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

TutorialBuilder::Vec2 TutorialBuilder::FollowedPlace() const {
    Engine::Canvas::Of(*Followed)->Layout();                               // it may be new
    return Vec2(Followed->ToWorld({Followed->rect()->rect.Center(), 0}));  // on a canvas that is the screen
}

void TutorialBuilder::Follow() {
    auto& target = *Followed;
    InteractionZonePosition = FollowedPlace();
    auto& rect = target.rect()->rect;
    InteractionZoneSize = {rect.width, rect.height};
    if (handFollows)
        HandAnimation = {InteractionZonePosition, InteractionZonePosition};
    if (!lightFollows)
        return;
    auto& lit = Lit ? *Lit : target;
    const bool moves = lit.GetComponent<Engine::Animator>();  // such as a button that hops: it is lit where it rests
    auto whole = moves ? Engine::Rect{} : FreePlace::Drawn(lit);
    if (whole.width <= 0)
        whole = lit.rect()->rect;
    FlashLightPosition = Vec2(lit.ToWorld({whole.Center(), 0}));
    FlashLightSize = {whole.width, whole.height};
    if (FlashLightType != Tutorial::FlashLightType::Circle)
        return;
    auto& own = lit.rect()->rect;
    if (std::max(own.width, own.height) > std::min(own.width, own.height) * 1.15f)
        FlashLightType = Tutorial::FlashLightType::Default;  // no egg
    else
        FlashLightSize = Vec2(std::max({own.width, own.height, 2 * FreePlace::Reach(lit, whole.Center())}));
}

std::vector<TutorialBuilder::ArrowPlace> TutorialBuilder::ArrowPlaces() const {
    if (!arrowFollows || !Followed)
        return {};
    const bool isLarge = ArrowType == Tutorial::ArrowType::Large;
    const bool speaks = isLarge && Mode == PanelMode::ArrowOnly;
    const float unit = Engine::Canvas::Of(*Followed)->ScaleFactor();
    const float rocks = 30, length = (isLarge ? 300 : 180) + 2 * rocks;  // only forward from its place
    const float breadth = speaks ? 300 : 150, rim = 20;                  // rim: of the light
    const Vec2 half = InteractionZoneSize * 0.5f * unit, middle = InteractionZonePosition;
    Vec2 low = middle - half, high = middle + half;
    if (FlashLightEnabled) {
        const Vec2 lit = FlashLightSize * 0.5f * unit;
        low = glm::min(low, FlashLightPosition - lit);
        high = glm::max(high, FlashLightPosition + lit);
    }
    // From above or below where there is more room, else from a side; at something high from a side first.
    const Vec2 screen = CameraUtils::GetGameSize(Followed->world());
    const float off = middle.x - (low.x + high.x) / 2;  // a button at the end of a lit row: from that end
    const bool isFromRight = std::abs(off) > unit ? off > 0 : middle.x < screen.x / 2;
    const Vec2 upright(0, middle.y < screen.y / 2 ? -1 : 1), level(isFromRight ? -1 : 1, 0);
    const bool isHigh = InteractionZoneSize.x < InteractionZoneSize.y * 0.6f;
    std::vector<ArrowPlace> places;
    float rank = 0;
    for (Vec2 way :
        isHigh ? std::array{level, -level, upright, -upright} : std::array{upright, -upright, level, -level}) {
        const Vec2 across = glm::abs(Vec2(way.y, way.x));
        const float words = !speaks ? 0 : way.x != 0 ? 320 : 80;          // behind it
        const float slide = glm::dot(half, across) - breadth / 2 * unit;  // along a long side
        const bool isWide = glm::dot(half, across) > 1.2f * glm::dot(half, glm::abs(way));
        for (float aside : {0.0f, -slide, slide}) {
            if (aside != 0 && slide < (isWide ? 0 : breadth / 2 * unit))
                continue;
            const Vec2 tip = middle * across + (way.x + way.y > 0 ? low : high) * glm::abs(way) + across * aside;
            const Vec2 front = tip - way * rim * unit, end = tip - way * (length - rocks + words) * unit;
            const Vec2 side = across * breadth / 2.0f * unit;
            const Vec2 from = glm::min(front, end) - side, to = glm::max(front, end) + side;
            places.push_back({tip - way * length * 0.5f * unit, way.x != 0 ? (way.x > 0 ? 0.0f : 180.0f) : way.y * 90,
                {from.x, from.y, to.x - from.x, to.y - from.y}, rank + (aside != 0 ? 0.5f : 0)});
        }
        ++rank;
    }
    return places;
}

Self& TutorialBuilder::SetDisableInputCooldown(float seconds) {
    DisableInputCooldown = std::clamp(seconds, 0.0f, 10.0f);
    return *this;
}

}
