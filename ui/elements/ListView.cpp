#include "ui/elements/ListView.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Canvas.h"

namespace Bramblewick {

using namespace Engine;

void* ListElement::FindElement(std::string_view key, Key type) const {
    auto found = std::ranges::find(elements, key, &ElementInfo::key);
    Check::True(found != elements.end(), "Has no element with key {0}", key);
    Check::NotNull(found->value, "Item in list element with key {0} is null", key);
    void* component = found->value->FindComponent(type);
    Check::NotNull(
        component, "Item in list element with key {0} has no components with type {1}", key, type->ShortName());
    return component;
}

void ListView::OnStart() {
    if (auto* canvas = Canvas::Of(object()))
        canvas->Layout();  // the list may be new
    StartPosition = content->localPosition();
}

void ListView::Invalidate() {
    while (views.size() < values.size()) {
        auto* row = world().scenes.Instantiate(*element, content.get());
        row->SetActive(true);
        views.push_back(row->GetComponent<ListElement>());
    }
    bool horizontal = listType == ListType::Horizontal;
    scrollRect->horizontal = horizontal;
    scrollRect->vertical = !horizontal;
    Vec2 size = element->rect()->sizeDelta;
    (horizontal ? size.x : size.y) *= float(values.size());
    content->rect()->sizeDelta = size;
    for (std::size_t i = 0; i < views.size(); ++i) {
        if (i < values.size() && FillAction)
            FillAction(values[i], *views[i]);
        views[i]->object().SetActive(i < values.size());
    }
}

void ListView::SetSelection(int position, bool instant) {
    float half = object().rect()->rect.width / 2;
    float whole = RowWidth() * float(values.size());
    float middle = std::max(half, (float(std::max(position, 1)) - 0.5f) * RowWidth());
    float x = -middle;
    if (whole / 2 < half)
        x = -half;
    else if (whole - middle < half)
        x = half - whole;
    auto place = content->localPosition();
    place.x = x;
    if (instant)
        content->SetLocalPosition(place);
    else
        Tween::LocalMove(*content, place, 0.2f).RealTime();
}

void ListView::Step(float delta, float time) {
    float least = std::min(0.0f, object().rect()->rect.width - RowWidth() * float(values.size()));
    auto place = content->rect()->anchoredPosition;
    place.x = std::clamp(place.x + delta, least, 0.0f);
    Tween::AnchoredMove(*content, place, time).RealTime();
}

Vec3 ListView::GetLeftPosition() const {
    const auto& place = content->localPosition();
    return content->ToWorld({place.x - content->rect()->sizeDelta.x, place.y, 0});
}

}
