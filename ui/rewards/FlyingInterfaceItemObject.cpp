#include "ui/rewards/FlyingInterfaceItemObject.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Canvas.h"

namespace Bramblewick {

using namespace Engine;

void FlyingInterfaceItemObject::Fly(Vec3 targetPosition, Callback<> onComplete, float delay) {
    object().SetActive(true);
    StartRoutine(FlyLater(targetPosition, std::move(onComplete), delay));
}

Routine FlyingInterfaceItemObject::FlyLater(Vec3 targetPosition, Callback<> onComplete, float delay) {
    co_await RealSeconds{delay};
    SetOut(targetPosition, std::move(onComplete));
}

void FlyingInterfaceItemObject::SetOut(Vec3 targetPosition, Callback<> onComplete) {
    Vec3 start = object().WorldPosition();
    Path path;
    if (auto* bezier = GetComponent<SettingsFlyByBezier>()) {
        bezier->TargetPosition = targetPosition;
        bezier->UpdateSomePoints();
        path = Path(bezier->GetPath(15));
    } else
        path = Path({start, start + (targetPosition - start) * 0.35f, targetPosition}, PathShape::Smooth);

    Tween::Along(object(), std::move(path), FlyTime, true)
        .Eased(ease)
        .RealTime()
        .OnComplete(this, [this, onComplete = std::move(onComplete)] {
            Guard(world(), "the end of a flight", [&] { onComplete(); });
            if (!DontDestroy)
                DestroyObject();
        });

    if (animator)
        animator->Play("Fly");
    else {
        Vec3 scale = object().localScale();
        Tween::Sequence(this)
            .Append(Tween::ScaleTo(object(), scale * 1.6f, FlyTime * 0.5f))
            .Append(Tween::ScaleTo(object(), scale * 0.7f, FlyTime * 0.49f))
            .RealTime();
    }
    if (particleSystem) {
        particleSystem->object().SetActive(true);
        particleSystem->Play();
    }
}

void FlyingInterfaceItemObject::TrySomeAnimation(const char* state) {
    if (animator)
        animator->Play(state);
}

void SettingsFlyByBezier::ChangePoint(int index, Vec3 value) {
    Bezier::ChangePoint(index, index == 0 ? object().WorldPosition() : index == 3 ? TargetPosition : value);
}

void SettingsFlyByBezier::UpdateSomePoints() {
    auto* canvas = Canvas::Of(object());
    float scale = canvas ? canvas->ScaleFactor() : 1;
    Vec3 start = object().WorldPosition();
    points = {start, start + startOffset * scale, TargetPosition + targetOffset * scale, TargetPosition};
}

}
