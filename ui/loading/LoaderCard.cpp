#include "ui/loading/LoaderCard.h"
#include "engine/render/Screen.h"

namespace Bramblewick {

using namespace Engine;

static Vec2 RandomDirection(const Object& anyone) {
    float angle = glm::radians(float(ChanceForShow(anyone).Range(0, 360)));
    return {std::cos(angle), std::sin(angle)};
}

void LoaderCard::SetScreenPosition(Vec2 position) {
    currentScreenPosition = position;
    object().SetWorldPosition(Vec3(position, 0));
}

Tween LoaderCard::MoveTo(Vec2 end, float seconds) {
    motion.Kill();
    motion = Tween::Value(this, 0, 1, seconds,
        [this, start = currentScreenPosition, end](float share) { SetScreenPosition(glm::mix(start, end, share)); });
    return motion;
}

void LoaderCard::FlyIn(int spriteIndex, const SpriteRef& sprite, Vec2 start, Vec2 end) {
    SpriteIndex = spriteIndex;
    image->sprite = sprite;
    SetScreenPosition(start);
    MoveTo(end, 1).OnComplete(this, [this] { canBeDestroyed = true; });
    Tween::RotateTo(object(), Vec3(0, 0, ChanceForShow(*this).Range(-10, 10)), 1);
}

void LoaderCard::FlyOut(Vec2 end) {
    Stop();
    image->raycastTarget = false;
    canBeDestroyed = true;
    MoveTo(end, 2).Eased(Ease::OutCubic);
}

void LoaderCard::Stop() {
    inertiaFactor = 0;
    inertiaDirection = Vec2(0);
}

// ---- fingers ----
void LoaderCard::OnBeginDrag(PointerEvent& event) {
    OnInteractionStarted();
    Stop();
    motion.Kill();  // caught in its flight
    canBeDestroyed = isDragging = true;
    object().SetSiblingIndex(-1);
    dragDiff = currentScreenPosition - event.position;
    last = beforeLast = {event.position, world().scheduler.RealNow()};
}

void LoaderCard::OnDrag(PointerEvent& event) {
    OnInteractionStarted();
    double now = world().scheduler.RealNow();
    if (now > last.time)
        beforeLast = last;
    last = {event.position, now};
    SetScreenPosition(event.position + dragDiff);
}

// The finger is often lifted where it was seen last: then its step before that is the throw.
void LoaderCard::OnEndDrag(PointerEvent& event) {
    isDragging = false;
    auto& from = event.position == last.position ? beforeLast : last;
    float seconds = float(world().scheduler.RealNow() - from.time);
    inertiaDirection = seconds > 0 ? (event.position - from.position) / seconds : Vec2(0);
    inertiaFactor = 1;
}

void LoaderCard::OnPointerClick(PointerEvent&) {
    OnInteractionStarted();
    if (isDragging)
        return;
    Stop();
    MoveTo(currentScreenPosition + RandomDirection(*this) * 50.0f, 0.5f);
    Tween::RotateBy(object(), Vec3(0, 0, ChanceForShow(*this).Range(-5, 5)), 0.5f);
}

void LoaderCard::OnFixedUpdate() {
    float step = Scheduler::fixedStep;
    if (inertiaFactor > 0) {
        SetScreenPosition(currentScreenPosition + inertiaDirection * inertiaFactor * step);
        inertiaFactor = std::clamp(inertiaFactor - inertiaFadeSpeed * step, 0.0f, 1.0f);
    }
    constexpr float margin = 100;
    Vec2 size = Screen::Of(world()).Size();
    bool isOutside = currentScreenPosition.x < -margin || currentScreenPosition.y < -margin ||
        currentScreenPosition.x > size.x + margin || currentScreenPosition.y > size.y + margin;
    if (canBeDestroyed && isOutside && !std::exchange(isHiding, true))
        Tween::ScaleTo(object(), 0, 0.2f).OnComplete(this, [this] { OnHide(*this); });
}

}
