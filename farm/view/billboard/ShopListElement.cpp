#include "farm/view/billboard/ShopListElement.h"
#include "engine/scene/SceneManager.h"
#include "ui/elements/CameraUtils.h"

namespace Bramblewick::Farm::UI {

using namespace Engine;

Vec2 ShopPlaceLine::GetExitPoint() const { return CameraUtils::ScreenPoint(object()); }

void ShopListElement::Init(bool isLocked, bool highlighted, ScrollView* scroll) {
    locked = isLocked;
    scrollRect = scroll;
    SetHighlightEnabled(highlighted);
}

void ShopListElement::SetHighlightEnabled(bool enabled) {
    highlight.Kill();
    if (enabled)
        highlight = Tween::ScaleTo(object(), 0.95f, 0.3f).Eased(Ease::InOutSine).Looped(-1, Tween::Loop::Yoyo);
}

void ShopListElement::OnPointerClick(PointerEvent&) {
    if (!locked)
        OnClick();
}

void ShopListElement::OnBeginDrag(PointerEvent& event) {
    auto* line = world().scenes.FindComponent<ShopPlaceLine>();
    exitHeight = line ? line->GetExitPoint().y : std::numeric_limits<float>::max();
    hasLeftList = false;
    if (scrollRect)
        scrollRect->OnBeginDrag(event);
}

void ShopListElement::OnDrag(PointerEvent& event) {
    if (hasLeftList)
        return;
    if (!locked && event.position.y > exitHeight) {
        hasLeftList = true;
        OnDragStarted(event);
    } else if (scrollRect) {
        scrollRect->OnDrag(event);
    }
}

void ShopListElement::OnEndDrag(PointerEvent& event) {
    if (std::exchange(hasLeftList, false))
        OnDragEnded();
    if (scrollRect)
        scrollRect->OnEndDrag(event);
}

}
