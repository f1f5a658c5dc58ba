#include "ui/rewards/RewardIconBehaviour.h"
#include "engine/anim/Tween.h"
#include "ui/elements/CameraUtils.h"

namespace Bramblewick {

using namespace Engine;

void RewardIconBehaviour::OnAwake() {
    icon->object().SetActive(true);
    indicator->object().SetActive(true);
}

void RewardIconBehaviour::SetData(const RewardIconData& data) {
    icon->sprite = data.sprite;
    indicator->SetText(data.message);
    target = data.target;
}

void RewardIconBehaviour::Fly(std::vector<Vec3> points, float seconds, Ease ease) {
    object().SetLocalPosition(points.front());
    Tween::Sequence(this)
        .Append(Tween::Along(object(), Path(std::move(points), PathShape::Smooth), seconds).Eased(ease))
        .Join(Tween::ScaleTo(object(), 1, 0.2f))
        .RealTime()
        .OnComplete(this, [this] { animator->Play("Start"); });
}

void RewardIconBehaviour::FlyOut(SceneObject* where) {
    animator->Play("BlendState");
    Vec2 screen = where ? CameraUtils::ScreenPoint(*where) : CameraUtils::GetGameSize(world()) * 2.0f;
    Vec3 destination = object().parent()->ToLocal(Vec3(screen, 0));
    Tween::Sequence(this)
        .Append(Tween::LocalMove(object(), destination, 2).Eased(Ease::InOutCubic))
        .Join(Tween::ScaleTo(object(), 0.2f, 2).Eased(Ease::InOutCubic))
        .RealTime()
        .OnComplete(this, [this] {
            animator->Play("End");
            Destroy();
        });
}

}
