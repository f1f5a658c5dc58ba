/*
 * Brings the thing of care down to where the player will see it, and counts the throws of icons
 * that work by throws. Activate starts a routine that waits out dropDelay and the camera's flight
 * and then calls Place, which takes the bucket from the pool, sizes it by the camera's distance
 * and lets it fall. Deactivate stops that routine and gives the bucket back once it has shrunk.
 * For throws, Begin sets the counts, AdvanceProgress slides the reported progress towards them and
 * Deactivate makes it jump there.
 */
#include "farm/care/CareIcon.h"
#include "engine/render/Camera.h"
#include "farm/objects/animals/AnimalView.h"
#include "farm/world/Icons.h"
#include "farm/world/terrain/CameraController.h"
#include "framework/core/SceneObjectPool.h"
#include "ui/elements/CameraUtils.h"

namespace Bramblewick::Interactions {

using namespace Engine;

void CareIcon::ShowPicture() { activeIcon->sprite = resourceIcons->GetSprite(resource); }

void CareIcon::Activate() {
    object().SetActive(true);
    // Ends an earlier wait, so that two routines never both call Place.
    StopRoutine(placing);
    placing = StartRoutine(Placing());
}

// On the ground that the player will see: a slow device may bring the camera there later.
Routine CareIcon::Placing() {
    co_await Seconds{dropDelay};
    co_await Until{[this] { return !IsCameraFlying(); }};
    Place();
}

bool CareIcon::IsCameraFlying() const { return eye->IsFlying(); }

Engine::Camera& CareIcon::Camera() const { return *Engine::Camera::Main(world()); }

Vec3 CareIcon::GroundPoint() const {
    auto& above = ground ? *ground : object();
    Vec3 point{0};
    Camera().ScreenToRay(CameraUtils::ScreenPoint(above)).MeetsPlaneY(0, point);
    return point;
}

float CareIcon::Distance() const {
    // At least 1, so that an animal at or behind the camera can't make Scale zero or negative.
    // Without an owner the 10 gives scale 1 before the correction for narrow screens.
    return Owner ? std::max(1.0f, Camera().WorldToScreen(Owner->object().WorldPosition()).z) : 10;
}

// On a narrow screen the camera is farther only to show as much to both sides.
float CareIcon::Scale() const { return Distance() / eye->FartherWhenNarrow() / 10; }

void CareIcon::Drop(SceneObject& object) {
    auto* shadow = object.FindChild("shadow");
    if (shadow)
        shadow->SetActive(false);
    // Where the object stands now is the end of the fall, so place and scale must be set before
    // this call.
    auto end = object.localPosition();
    object.SetLocalPosition(end + Vec3(0, dropHeight * object.localScale().y, 0));
    Tween::LocalMove(object, end, dropTime).Eased(Ease::InQuad).OnComplete(&object, [&object, shadow] {
        if (shadow)
            shadow->SetActive(true);
        Tween::PunchScale(object, object.localScale() * Vec3(0.14f, -0.14f, 0), 0.35f, 4);
    });
}

void CareIcon::Place() {
    auto* source = objectBucket.empty() || bucket ? nullptr : world().scenes.FindTemplate(objectBucket);
    if (!source)
        return;
    bucket = objectPool->Get(object().name + "_bucket", *source, nullptr);
    bucket->SetLocalPosition(GroundPoint());
    bucket->SetLocalScale(Vec3(Scale()));
    Drop(*bucket);
    OnBucketPlaced();
}

void CareIcon::Deactivate() {
    StopRoutine(placing);
    if (!bucket)
        return;
    auto* leaving = bucket.get();
    // Cleared before the shrinking starts, so that a new Place can get its own bucket meanwhile.
    bucket = nullptr;
    Tween::KillAll(*leaving);
    if (auto* shadow = leaving->FindChild("shadow"))
        shadow->SetActive(false);
    // It stays on the ground: the camera may draw back meanwhile, and would show it in the air.
    Tween::ScaleTo(*leaving, 0, leaveTime)
        .Eased(Ease::InBack)
        .OnComplete(objectPool.get(), [pool = objectPool.get(), leaving] { pool->Put(*leaving); });
}

// ---- throws ----
void ThrowingIcon::Begin(int interactions, float progressSoFar) {
    interactionsNeeded = std::max(interactions, 1);
    // One is always left, as the last one lets the animal grow.
    interactionsComplete =
        std::clamp(int(std::lround(progressSoFar * float(interactionsNeeded))), 0, interactionsNeeded - 1);
    // Progress is rounded to whole throws: of 5, 0.5 gives 3 and so 0.6; 1.0 gives 5, is cut to 4
    // and so 0.8.
    progress = float(interactionsComplete) / float(interactionsNeeded);
    ShowPicture();
}

void ThrowingIcon::AdvanceProgress() {
    // After quick throws two tweens would both write progress; the new one goes on from the value
    // reached so far.
    progressTweener.Kill();
    progressTweener =
        Tween::Value(this, progress, float(interactionsComplete) / float(interactionsNeeded), 0.5f, [this](float now) {
            progress = now;
            InteractionProgress(now);
        });
}

void ThrowingIcon::Deactivate() {
    progressTweener.Kill();
    const float reached = float(interactionsComplete) / float(interactionsNeeded);
    // Reported only if the tween hadn't arrived yet.
    if (std::exchange(progress, reached) != reached)
        InteractionProgress(reached);
    CareIcon::Deactivate();
}

}
