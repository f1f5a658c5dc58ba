#include "engine/input/Input.h"
#include "tutorial/FarmTutorialPanel.h"
#include "ui/elements/CameraUtils.h"
#include "ui/WindowBehaviour.h"

// Where a lesson shows what it shows, and when its object can be touched there.
namespace Bramblewick::Tutorial {

using namespace Engine;

void FarmTutorialPanel::ShowPlaces() {
    auto& request = *currentBuilder;
    ShowZone();
    arrows->Show(request);
    std::vector<Vec2> way;
    for (auto& point : request.HandAnimation)
        way.push_back(CameraUtils::GetCanvasPoint(hand->object(), point));
    hand->Play(way, request.HandAnimationLength, request.HandAngle);
    flashLight->object().SetActive(request.FlashLightEnabled);
    if (!request.FlashLightEnabled)
        return;
    if (!request.LitCells.empty())
        flashLight->ShowCells(request.FlashLightPosition, request.FlashLightSize, request.LitCells);
    else
        flashLight->ChangeRect(
            request.FlashLightPosition, request.FlashLightSize, request.FlashLightAngle, request.FlashLightType);
}

// ---- the object that it points at ----

static bool IsBelow(const SceneObject* object, const SceneObject& above) {
    while (object && object != &above)
        object = object->parent();
    return object;
}

// On the screen, with nothing over it.
bool FarmTutorialPanel::TargetInReach() const {
    auto& target = *currentBuilder->Followed;
    auto middle = currentBuilder->InteractionZonePosition;
    auto screen = CameraUtils::GetGameSize(world());
    if (!target.ActiveInHierarchy() || !Rect{0, 0, screen.x, screen.y}.Contains(middle))
        return false;
    if (currentBuilder->InteractionMode == ZoneMode::None)
        return !uiManager || !uiManager->HasActiveDialogs() || target.GetComponentInParent<WindowBehaviour>();
    for (auto& hit : world().FindService<Input>()->RaycastAll(middle))
        if (hit.object && Canvas::Of(*hit.object) != Canvas::Of(object()))
            return IsBelow(hit.object.get(), target) || IsBelow(&target, *hit.object);
    return false;
}

// It may still slide in, or lie below a window. Fingers are held for a moment only.
Routine FarmTutorialPanel::WaitForTarget() {
    constexpr double held = 1, patience = 5;  // seconds
    constexpr int resting = 3;                // frames
    auto& request = *currentBuilder;
    auto& clock = world().scheduler;
    double from = clock.RealNow();
    Block(holding = true);
    for (int still = 0; still < resting;) {
        auto before = request.InteractionZonePosition;
        co_await NextFrame{};
        if (!request.Followed)
            co_return GiveUp("its object has gone");
        request.Follow();
        still = TargetInReach() && glm::distance(before, request.InteractionZonePosition) < 0.5f ? still + 1 : 0;
        if (clock.RealNow() > from + held)
            Block(holding = false);
        if (uiManager && uiManager->HasActiveDialogs())
            from = std::max(from, clock.RealNow() - held - 0.1);
        else if (clock.RealNow() > from + patience)
            co_return GiveUp("its object never comes into reach");
    }
    Begin();
}

void FarmTutorialPanel::OnLateUpdate() {
    if (!showing || isHiding || !currentBuilder || !currentBuilder->Followed)
        return;
    auto before = currentBuilder->InteractionZonePosition;
    currentBuilder->Follow();
    if (glm::distance(before, currentBuilder->InteractionZonePosition) < 0.5f)
        return;
    if (zoneOnly)
        return ShowZone();
    ShowPopup();
    ShowPlaces();
}

// ---- its words ----

Rect FarmTutorialPanel::Taught() const {
    auto& request = *currentBuilder;
    Vec2 low(1e9f), high(-1e9f);
    auto add = [&](Vec2 screen, Vec2 below, Vec2 above) {
        auto at = CameraUtils::GetCanvasPoint(*textPopup, screen);
        low = glm::min(low, at - below);
        high = glm::max(high, at + above);
    };
    if (request.FlashLightEnabled)
        add(request.FlashLightPosition, request.FlashLightSize * 0.5f, request.FlashLightSize * 0.5f);
    if (request.InteractionMode != ZoneMode::None)
        add(request.InteractionZonePosition, request.InteractionZoneSize * 0.5f, request.InteractionZoneSize * 0.5f);
    if (request.ArrowEnabled && request.ArrowType == ArrowType::Simple)
        add(request.ArrowPosition, Vec2(80), Vec2(80));
    constexpr float length = 215;  // of the hand
    for (auto& point : request.HandAnimation)
        add(point, {0, request.HandAngle == 0 ? length : 0}, {0, request.HandAngle == 180 ? length : 0});
    return high.x < low.x ? Rect{} : Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

// As near to where the lesson wants them as the screen and what it shows allow.
Vec2 FarmTutorialPanel::PlaceOfWords() const {
    auto& request = *currentBuilder;
    auto size = textPopup->rect()->sizeDelta;
    auto room = glm::max((Canvas::Of(*textPopup)->Size() - size) * 0.5f - 30.0f, Vec2(0));  // from the middle
    auto place = glm::clamp(CameraUtils::GetCanvasPoint(*textPopup, request.ScreenPosition), -room, room);
    auto taught = Taught();
    float gap = 40, above = size.y * 0.5f + 24 + gap;
    float below = size.y * 0.5f + gap + (request.CloseOnClick ? 90.0f : 50.0f);  // with the tail, and the hint to tap
    float low = taught.y - above, high = taught.y + taught.height + below;       // the nearest places that are free
    if (taught.width <= 0 || place.y <= low || place.y >= high)
        return place;
    bool fitsLow = low >= -room.y, fitsHigh = high <= room.y;
    bool up = fitsLow == fitsHigh ? high - place.y < place.y - low : fitsHigh;
    return {place.x, std::clamp(up ? high : low, -room.y, room.y)};
}

}
