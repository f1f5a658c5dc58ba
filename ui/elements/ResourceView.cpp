#include "ui/elements/ResourceView.h"
#include "engine/render/Camera.h"
#include "ui/elements/CameraUtils.h"
#include <algorithm>

namespace Bramblewick {

using namespace Engine;

CoinInputHandler* ResourceView::Input() const {
    return curObject ? curObject->GetComponent<CoinInputHandler>() : nullptr;
}

Bounds ResourceView::GetBounds() const {
    auto* renderer = curObject ? curObject->GetComponent<Renderer>() : nullptr;
    return renderer ? renderer->WorldBounds() : Bounds{};
}

void ResourceView::RunPickAnimation() {
    if (std::exchange(isReady, false))
        StartRoutine(Collect());
}

Routine ResourceView::Collect() {
    co_await EndOfFrame{};
    animator->SetTrigger("Collect");
}

void ResourceView::PlayEffect(int i) {
    if (i < 0 || std::size_t(i) >= particles.size() || !particles[std::size_t(i)])
        return;
    auto& effect = *particles[std::size_t(i)];
    effect.object().SetWorldPosition(Position());
    effect.Play();
}

void ResourceView::OnStateEntered(int) {
    objectPool->Put(object());
    if (pickUp)
        pickUp();
}

void ResourceView::OnStateExited(int nameHash) {
    static constexpr NameHash jumps[] = {"Jump1", "Jump2", "Jump3", "Jump4"};
    if (std::ranges::none_of(jumps, [&](int jump) { return jump == nameHash; }))
        return;
    if (onCompleteJumping)
        onCompleteJumping();
    CompleteJumping();
}

void CoinInputHandler::OnAwake() {
    view = object().GetComponentInParent<ResourceView>();
    if (view)
        view->CompleteJumping.Add(this, [this] { isCompleteJumping = true; });
}

void CoinInputHandler::Take(std::optional<Vec3> position) {
    if (!std::exchange(taken, true))
        OnClick(view, position);
}

void CoinInputHandler::OnDrag(PointerEvent& event) {
    if (glm::distance(event.position, dragLastPos) <= 0.2f)
        return;
    dragLastPos = event.position;
    OnClick(view, event.hit.worldPoint);
}

void CoinInputHandler::OnLateUpdate() {
    auto* camera = Camera::Main(world());
    if (!view || !isCompleteJumping || taken || !camera)
        return;
    auto at = Vec2(camera->WorldToScreen(view->Position())) / CameraUtils::GetGameSize(world());
    if (at.x < 0.08f || at.x >= 0.92f || at.y < 0.08f || at.y >= 0.92f)
        Take({});
}

}
