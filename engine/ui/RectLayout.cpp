#include "engine/ui/RectLayout.h"
#include "engine/ui/Canvas.h"

namespace Engine {

void LayoutRect(SceneObject& object) {
    auto* r = object.rect();
    auto* parent = object.parent();
    if (!r || !parent || !parent->rect())
        return;
    Vec2 now(object.localPosition());
    if (r->placed && now != r->lastPosition)
        r->anchoredPosition += now - r->lastPosition;
    const Rect& outer = parent->rect()->rect;
    Vec2 corner(outer.x, outer.y), whole(outer.width, outer.height);
    Vec2 low = corner + r->anchorMin * whole, high = corner + r->anchorMax * whole;
    Vec2 size = high - low + r->sizeDelta;
    Vec2 place = low + (high - low) * r->pivot + r->anchoredPosition;
    r->rect = {-r->pivot.x * size.x, -r->pivot.y * size.y, size.x, size.y};
    if (place != now)
        object.SetLocalPosition(Vec3(place, object.localPosition().z));
    r->lastPosition = place;
    r->placed = true;
}

static void ArrangeBelow(SceneObject& object) {
    for (auto& child : object.children())
        if (child->ActiveSelf() && child->rect())
            ArrangeBelow(*child);
    for (auto& part : object.components())
        if (part->IsActiveAndEnabled())
            if (auto* arranger = static_cast<IArranger*>(part->As(&typeId<IArranger>)))
                arranger->Arrange();
}

static void PlaceBelow(SceneObject& object) {
    for (auto& child : object.children())
        if (child->ActiveSelf() && child->rect()) {
            LayoutRect(*child);
            PlaceBelow(*child);
        }
}

void LayoutChildren(SceneObject& object) {
    ArrangeBelow(object);
    PlaceBelow(object);
}

}
