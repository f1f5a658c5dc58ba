#include "farm/view/CloseUpBackdrop.h"
#include "engine/render/Graphics.h"
#include <cmath>

namespace Bramblewick::Farm {

using namespace Engine;

static constexpr float focusTime = 0.45f, releaseTime = 0.25f;  // seconds

void CloseUpBackdrop::OnLateUpdate() {
    auto& eye = camera->object();
    const View now{eye.WorldPosition(), eye.WorldRotation(), camera->PixelSize()};
    const View before = std::exchange(last, now);
    if (blurredPicture && now.size != taken.size)  // the window has another shape
        Drop();
    if (blurredPicture)  // wherever the camera goes during the close-up, it stays behind the animal
        Focus(wanted ? focusTime : -releaseTime);
    else if (wanted && now == before && IsFarmSeen())
        Show();
    else
        sharpPicture = nullptr;
}

void CloseUpBackdrop::TakePicture() {
    auto* graphics = world().FindService<Graphics>();
    if (!graphics || !IsFarmSeen())
        return;
    if (!sharpPicture)
        sharpPicture = graphics->MakeTarget(int(last.size.x), int(last.size.y));
    camera->Render(*sharpPicture, camera->cullingMask & Behind());
}

void CloseUpBackdrop::Show() {
    auto* graphics = world().FindService<Graphics>();
    if (!graphics)
        return;
    const float height = 2 * distance * std::tan(glm::radians(camera->fieldOfView / 2));
    object().SetLocalPosition({0, 0, distance});
    object().SetLocalScale(Vec3(height));
    const float aspect = camera->Aspect();
    sharp->size = blurred->size = {aspect, 1};
    light->SetLocalScale({aspect, 1, 1});
    blurredPicture = graphics->MakeTarget(int(last.size.x) / shrink, int(last.size.y) / shrink);
    taken = last;
    Blur();
    blurred->sprite = SpriteRef(blurredPicture->sprite);
    for (auto* part : {&sharp->object(), &blurred->object(), light.get()})
        part->SetActive(true);
    camera->restingLayers = Behind();
    focus = 0;
    Focus(focusTime);
    renewal = StartRoutine(BlurAgain());
}

void CloseUpBackdrop::Blur() {
    auto& eye = camera->object();
    const View now{eye.WorldPosition(), eye.WorldRotation(), {}};
    eye.SetWorldRotation(taken.turn);
    eye.SetWorldPosition(taken.from - taken.turn * Vec3(0, 0, back));
    camera->Render(*blurredPicture, camera->cullingMask & Behind());
    eye.SetWorldRotation(now.turn);
    eye.SetWorldPosition(now.from);
    world().FindService<Graphics>()->Blur(*blurredPicture, passes);
}

// It shows more of the farm than was seen before, and pictures that are new take a moment.
Routine CloseUpBackdrop::BlurAgain() {
    for (float seconds : {focusTime, 1.0f}) {
        co_await RealSeconds{seconds};
        co_await Until{[this] { return IsFarmSeen(); }};
        Blur();
    }
}

void CloseUpBackdrop::Focus(float seconds) {
    focus = std::clamp(focus + world().scheduler.RealDeltaTime() / seconds, 0.0f, 1.0f);
    if (focus == 0)
        return Drop();
    sharp->color.a = 1 - focus;
    if (focus == 1) {
        sharpPicture = nullptr;
        sharp->sprite = SpriteRef();
        return;
    }
    if (seconds < 0 || !sharpPicture)
        TakePicture();
    sharp->sprite = sharpPicture ? SpriteRef(sharpPicture->sprite) : SpriteRef();
}

void CloseUpBackdrop::Celebrate() {
    constexpr float length = 4.2f;
    StopRoutine(celebrating);
    celebration->SetActive(false);
    celebration->SetActive(true);
    celebrating = DoAfterDelay(length, [this] { celebration->SetActive(false); });
}

void CloseUpBackdrop::Drop() {
    StopRoutine(renewal);
    StopRoutine(celebrating);
    for (auto* part : {&sharp->object(), &blurred->object(), light.get(), celebration.get()})
        part->SetActive(false);
    sharp->sprite = blurred->sprite = SpriteRef();
    sharpPicture = blurredPicture = nullptr;
    camera->restingLayers = 0;
}

void CloseUpBackdrop::OnDisable() {
    Drop();
    BaseBehaviour::OnDisable();
}

}
