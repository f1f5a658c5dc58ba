#include "ui/rewards/ScreenSpaceTrailController.h"
#include "engine/anim/Tween.h"
#include "engine/render/Camera.h"

namespace Bramblewick {

using namespace Engine;

void ScreenSpaceTrailController::Fire(const SpriteRef& sprite, Vec3 source, const std::function<Vec3()>& destination,
    float seconds, Callback<> onComplete) {
    auto& camera = *Camera::Main(world());
    auto place = [&](Vec3 point) { return object().ToLocal(Vec3(Vec2(camera.WorldToScreen(point)), 0)); };
    Vec3 from = place(source);
    Vec3 way = place(destination()) - from;
    auto* icon = InstantiateSceneObject(&iconTemplate->object(), &object());
    icon->GetComponent<Image>()->sprite = sprite;
    icon->SetActive(true);
    auto step = [this, icon, from, way](float progress) {
        icon->SetLocalPosition(from + way * curve.At(progress, progress));
        icon->SetLocalScale(Vec3(1 - progress));
    };
    step(0);
    Tween::Value(icon, 0, 1, seconds, step).Eased(Ease::Linear).OnComplete(this, [icon, onComplete] {
        icon->Destroy();
        onComplete();
    });
}

}
