#include "farm/objects/animals/FollowsWorld.h"
#include "engine/render/Camera.h"
#include "ui/elements/CameraUtils.h"

namespace Bramblewick::Farm {

SceneObject* FollowsWorld::AddLabel(const Template& source, SceneObject& over) {
    auto& scenes = over.world().scenes;
    auto* canvas = scenes.Find("/Labels");
    if (!canvas)
        if (auto* made = scenes.FindTemplate("farm/Labels"))
            canvas = scenes.Instantiate(*made);
    auto* label = scenes.Instantiate(source, canvas);
    if (auto* follower = label->GetComponent<FollowsWorld>())
        follower->Follow(over);
    return label;
}

void FollowsWorld::Place() {
    auto* camera = Camera::Main(world());
    if (!anchor)
        return object().Destroy();
    if (!camera || !object().rect())
        return;
    const Vec3 up = camera->object().WorldRotation() * Vec3(0, lift, 0);
    const Vec2 screen(camera->WorldToScreen(anchor->WorldPosition() + up));
    const Vec2 place = CameraUtils::GetCanvasPoint(object(), screen) + shift;
    if (place != object().rect()->anchoredPosition) {
        object().rect()->anchoredPosition = place;
        object().RectChanged();
    }
}

}
