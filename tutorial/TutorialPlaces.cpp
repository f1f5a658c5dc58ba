#include "engine/input/Input.h"
#include "tutorial/FarmTutorialPanel.h"
#include "ui/elements/CameraUtils.h"
#include "ui/elements/FreePlace.h"
#include "ui/WindowBehaviour.h"

// Where a lesson shows what it shows, and when its object can be touched there.
namespace Bramblewick::Tutorial {

using namespace Engine;

void FarmTutorialPanel::ShowPlaces() {
    auto& request = *currentBuilder;
    ShowZone();
    FindPlaces();
    textPopup->rect()->anchoredPosition = CameraUtils::GetCanvasPoint(*textPopup, placeOfWords);
    textPopup->RectChanged();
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
    ShowPlaces();
}

// ---- its words ----

static Rect Around(Vec2 middle, Vec2 size) { return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y}; }

// In pixels of the screen, but for an arrow that finds its place together with the words.
std::vector<Rect> FarmTutorialPanel::Taught() const {
    auto& request = *currentBuilder;
    const float unit = Canvas::Of(object())->ScaleFactor();
    std::vector<Rect> taught;
    if (request.FlashLightEnabled)
        taught.push_back(Around(request.FlashLightPosition, (request.FlashLightSize + 40.0f) * unit));  // with its rim
    if (request.InteractionMode != ZoneMode::None)
        taught.push_back(Around(request.InteractionZonePosition, request.InteractionZoneSize * unit));
    if (request.ArrowEnabled && request.ArrowType == ArrowType::Simple && !request.Followed) {
        bool isUpright = std::abs(std::sin(glm::radians(request.ArrowRotation))) > 0.5f;
        taught.push_back(Around(request.ArrowPosition, (isUpright ? Vec2(150, 230) : Vec2(230, 150)) * unit));
    }
    const float angle = glm::radians(request.HandAngle);
    for (auto& tip : request.HandAnimation)
        taught.push_back(Around(tip + Vec2(std::sin(angle), -std::cos(angle)) * 100.0f * unit, Vec2(230) * unit));
    return taught;
}

// Of the arrow and the words: as near to where the lesson wants them as the screen and what it shows allow.
void FarmTutorialPanel::FindPlaces() {
    auto& request = *currentBuilder;
    auto& canvas = *Canvas::Of(object());
    canvas.Layout();
    const float unit = canvas.ScaleFactor();
    FreePlace room(object());
    room.kept = Taught();
    room.minded = FreePlace::Things(canvas, false);
    for (int twice = 0; twice < 2; ++twice)
        room.minded.insert(room.minded.end(), request.Spared.begin(), request.Spared.end());

    auto drawn = FreePlace::Drawn(*textPopup);
    const Rect body{drawn.x * unit, drawn.y * unit, drawn.width * unit, drawn.height * unit};
    const bool speaks = textPopup->ActiveSelf();
    auto places = request.ArrowPlaces();
    if (places.empty()) {
        if (speaks)
            placeOfWords = room.Near(request.ScreenPosition, body).place;
        return;
    }
    constexpr float unusual = 4000;  // what an arrow may hide rather than to come from another side
    float least = -1, rank = 0;
    for (auto& arrow : places) {
        float cost = unusual * rank++ + room.Cost(arrow.body);
        auto beside = room;
        beside.kept.push_back(arrow.body);
        auto words = speaks ? beside.Near(request.ScreenPosition, body) : FreePlace::Found{};
        cost += words.cost;
        if (least >= 0 && cost >= least)
            continue;
        least = cost;
        request.ArrowPosition = arrow.position;
        request.ArrowRotation = arrow.rotation;
        placeOfWords = words.place;
    }
}

}
