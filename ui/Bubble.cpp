#include "ui/Bubble.h"
#include "engine/render/Camera.h"
#include "framework/core/Log.h"
#include "ui/elements/CameraUtils.h"
#include "ui/UiManager.h"

namespace Bramblewick {

using namespace Engine;

// What lies on a canvas has its place on the screen already.
static std::optional<Vec2> PlaceOnScreen(const SceneObject& anchor, float lift) {
    if (Canvas::Of(anchor))
        return Vec2(anchor.WorldPosition());
    auto* camera = Camera::Main(anchor.world());
    if (!camera)
        return {};
    return Vec2(camera->WorldToScreen(anchor.WorldPosition() + Vec3(0, lift, 0)));
}

void ScreenSpaceAnimalDialog::OnAwake() {
    ScreenSpaceAbstractDialog::OnAwake();
    if (!uiManager)
        return;
    auto* canvas = Canvas::Of(object());  // its own
    uiManager->onDialogShowingStarted.Add(this, [canvas] { canvas->SetEnabled(false); });
    uiManager->onAllDialogsClosed.Add(this, [canvas] { canvas->SetEnabled(true); });
}

void ScreenSpaceAnimalDialog::Show() {
    if (request && !request->ownerTransform) {
        Log::Warning("Trying to show ScreenSpaceAnimalDialog with OwnerTransform==null.Ignoring.");
        return;
    }
    if (!IsShowed())
        aside.Forget();
    ScreenSpaceAbstractDialog::Show();
}

std::optional<Vec2> ScreenSpaceAnimalDialog::ScreenPos() const {
    if (!request->ownerTransform)
        return {};
    auto place = PlaceOnScreen(*request->ownerTransform, request->lift);
    if (place)
        *place += Vec2(request->offset);
    return place;
}

std::optional<Vec2> ScreenSpaceAnimalDialog::Aside(Vec2 anchor) {
    return aside.From(object(), anchor, PlaceOnScreen(*request->ownerTransform, 0).value_or(anchor));
}

SceneObject& ScreenSpaceAnimalDialog::CanvasTransform() const { return CameraUtils::MainCanvas(world()).object(); }

std::optional<Vec2> ScreenSpaceInterfaceDialog::ScreenPos() const {
    if (!request->ownerTransform)
        return {};
    return PlaceOnScreen(*request->ownerTransform, 0);
}

SceneObject& ScreenSpaceInterfaceDialog::CanvasTransform() const {
    return request->ownerRectTransform ? *request->ownerRectTransform : Canvas::Of(object())->object();
}

void ScreenSpaceInterfaceRewardsDialog::SetCustomRewards() {
    // What is left from the last time.
    for (auto& child : RewardsHub->children())
        child->Destroy();
    for (auto* icon : request->icons)
        icon->SetParent(RewardsHub.get());
}

}
