#include "ui/EventInterceptionOverlay.h"
#include "framework/core/Log.h"
#include "ui/elements/CameraUtils.h"
#include <algorithm>

namespace Bramblewick {

using namespace Engine;

void EventInterceptionOverlay::SetCatching(bool catching) {
    if (auto* area = GetComponent<Graphic>())
        area->raycastTarget = catching;
}

void EventInterceptionOverlay::Show(const Object* newOwner, Callback<> click, Fields newFields, CollectionType type) {
    if (showing)
        return Log::Warning("Trying to show EventInterceptionOverlay, while it's already showing.");
    showing = true;
    owner = newOwner;
    onClick = std::move(click);
    collectionType = type;
    fields.clear();
    AddFields(newFields);
    SetCatching(true);
    StopAllRoutines();
    ignoreClick = inputCooldownAfterShow > 0;
    DoAfterDelay(inputCooldownAfterShow, [this] { ignoreClick = false; });
}

void EventInterceptionOverlay::Hide(bool) {
    owner = nullptr;
    showing = ignoreClick = skips = false;
    StopAllRoutines();
    SetPace(1);
    SetCatching(false);
    fields.clear();
    FadeHint(0);
}

void EventInterceptionOverlay::SkipAhead() {
    skips = showing;
    SetPace(1);
}

void EventInterceptionOverlay::SetPace(float times) {
    constexpr float skipping = 6;
    if (skips)
        times = skipping;
    if (pace != times)
        world().scheduler.SetTimeScale(times);
    pace = times;
}

void EventInterceptionOverlay::AddField(std::shared_ptr<OverlayField> field) {
    if (field && std::ranges::find(fields, field) == fields.end())
        fields.push_back(std::move(field));
}

void EventInterceptionOverlay::AddFields(const Fields& added) {
    for (auto& field : added)
        AddField(field);
}

void EventInterceptionOverlay::SetTapToContinue(bool enabled, float timeout) {
    StopAllRoutines();
    ignoreClick = false;
    DoAfterDelay(timeout, [this, enabled] {
        if (enabled && tapToContinue)
            tapToContinue->object().SetActive(true);
        FadeHint(enabled ? 1 : 0);
    });
}

void EventInterceptionOverlay::FadeHint(float alpha) {
    if (!tapToContinue)
        return;
    hintFading.Kill();
    hintFading = Tween::To(tapToContinue.get(), tapToContinue->alpha, alpha, 0.2f);
    if (alpha == 0)
        hintFading.OnComplete(this, [this] { tapToContinue->object().SetActive(false); });
}

EventInterceptionOverlay::Fields EventInterceptionOverlay::HitFields(Vec2 screenPoint) const {
    Fields hit;
    if (fields.empty())
        return hit;
    auto point = CameraUtils::GetCanvasPoint(world(), screenPoint);
    for (auto& field : fields) {
        if (field->isComplete || !field->rect.Contains(point))
            continue;
        hit.push_back(field);
        if (collectionType == CollectionType::One)
            break;
    }
    return hit;
}

void EventInterceptionOverlay::Complete(const std::shared_ptr<OverlayField>& field, const Callback<>& action) {
    action();  // may hide this, and show it anew for another purpose
    field->isComplete = true;
    if (std::ranges::find(fields, field) == fields.end())
        return;
    if (std::ranges::all_of(fields, &OverlayField::isComplete, [](auto& one) -> OverlayField& { return *one; }))
        Hide();
}

void EventInterceptionOverlay::OnPointerClick(PointerEvent& event) {
    if (ignoreClick || event.dragging)
        return;
    auto hit = HitFields(event.position);
    for (auto& field : hit)
        Complete(field, field->onClickAction);
    if (hit.empty())
        onClick.Take()();
}

void EventInterceptionOverlay::OnBeginDrag(PointerEvent& event) { dragLastPos = event.position; }

void EventInterceptionOverlay::OnDrag(PointerEvent& event) {
    if (glm::distance(event.position, dragLastPos) <= 0.2f)
        return;
    dragLastPos = event.position;
    for (auto& field : HitFields(event.position))
        Complete(field, field->onEndDragAction);
}

}
