#include "engine/ui/Canvas.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneManager.h"
#include "engine/ui/DrawTree.h"
#include "engine/ui/RectLayout.h"
#include <algorithm>

namespace Engine {

namespace {

// How the groups from the canvas down to an object add up.
struct GroupState {
    float alpha = 1;
    bool blocks = true;
};
GroupState Enter(const SceneObject& object, GroupState state) {
    auto* group = object.GetComponent<CanvasGroup>();
    if (!group || !group->IsActiveAndEnabled())
        return state;
    if (group->ignoreParentGroups)
        state = {};
    return {state.alpha * group->alpha, state.blocks && group->blocksRaycasts};
}

// Effects, trails and other renderers stand among the widgets, with a rectangle or without.
void DrawRenderers(const SceneObject& object, Painter& painter, float alpha) {
    const float before = std::exchange(painter.opacity, painter.opacity * alpha);
    for (auto& part : object.components())
        if (auto* renderer = static_cast<Renderer*>(part->As(&typeId<Renderer>));
            renderer && renderer->IsActiveAndEnabled()) {
            painter.SetTransform(object.WorldMatrix());
            renderer->Draw(painter);
        }
    painter.opacity = before;
}

void DrawObject(const SceneObject& object, Painter& painter, GroupState state) {
    if (!object.ActiveSelf())
        return;
    if (!object.rect()) {
        DrawRenderers(object, painter, state.alpha);
        for (auto& child : object.children())
            DrawObject(*child, painter, state);
        return;
    }
    state = Enter(object, state);
    if (state.alpha <= 0)
        return;
    auto* mask = object.GetComponent<Mask>();
    if (mask && !mask->IsActiveAndEnabled())
        mask = nullptr;
    painter.SetTransform(object.WorldMatrix());
    auto drawOwn = [&] {
        for (auto& part : object.components())
            if (auto* graphic = static_cast<Graphic*>(part->As(&typeId<Graphic>));
                graphic && graphic->IsActiveAndEnabled() && graphic->color.a > 0) {
                auto color = graphic->color;
                color.a *= state.alpha;
                graphic->Draw(painter,
                    {.color = color,
                        .blend = graphic->blend,
                        .bright = graphic->bright,
                        .saturation = graphic->saturation,
                        .material = graphic->material.get(),
                        .brightColor = {}});
            }
    };
    if (mask && mask->shape) {
        if (mask->showShape)
            drawOwn();
        painter.PushMask();
        drawOwn();
        painter.UseMask();
    } else {
        drawOwn();
        if (mask)
            painter.PushClip(object.rect()->rect);
    }
    DrawRenderers(object, painter, state.alpha);
    for (auto& child : object.children())
        DrawObject(*child, painter, state);
    if (!mask)
        return;
    if (mask->shape)
        painter.PopMask();
    else
        painter.PopClip();
}

void Collect(const SceneObject& object, Vec2 point, GroupState state, std::vector<PointerHit>& back) {
    if (!object.ActiveSelf() || !object.rect())
        return;
    state = Enter(object, state);
    bool inside = object.rect()->rect.Contains(Vec2(object.ToLocal(Vec3(point, 0))));
    if (auto* mask = object.GetComponent<Mask>(); mask && mask->IsActiveAndEnabled() && !inside)
        return;
    if (inside && state.blocks)
        for (auto& part : object.components())
            if (auto* graphic = static_cast<Graphic*>(part->As(&typeId<Graphic>));
                graphic && graphic->IsActiveAndEnabled() && graphic->raycastTarget) {
                back.push_back({const_cast<SceneObject*>(&object), Vec3(point, 0), 0});
                break;
            }
    for (auto& child : object.children())
        Collect(*child, point, state, back);
}

}

void Canvas::OnAwake() {
    object().AddRect();
    if (auto* input = world().FindService<Input>())
        input->AddRaycaster(this);
    auto& screen = Screen::Of(world());
    world().onLayout.Add(this, [this] {
        if (IsActiveAndEnabled())
            Layout();
    });
    screen.onOverlay.Add(this, [this](Painter& painter) {
        if (!IsActiveAndEnabled())
            return;
        // Canvases lie over each other by their order: the first of them draws for all.
        std::vector<Canvas*> all;
        for (auto& root : world().scenes.Roots())
            for (auto* canvas : root->GetComponentsInChildren<Canvas>())
                if (canvas->IsActiveAndEnabled())
                    all.push_back(canvas);
        std::ranges::sort(all, {}, [](Canvas* c) { return c->order; });
        if (all.front() == this)
            for (auto* canvas : all)
                canvas->Draw(painter);
    });
    Layout();
}

Vec2 Canvas::Size() const {
    auto& r = object().rect()->rect;
    return {r.width, r.height};
}

void Canvas::Layout() {
    auto& screen = Screen::Of(world());
    Rect area = useSafeArea ? screen.safeArea : Rect{0, 0, float(screen.width), float(screen.height)};
    scale = std::max(0.01f, std::min(area.width / referenceSize.x, area.height / referenceSize.y));
    auto& root = object();
    Vec3 place(area.Center(), 0), size(scale, scale, 1);
    if (root.localPosition() != place)
        root.SetLocalPosition(place);
    if (root.localScale() != size)
        root.SetLocalScale(size);
    Vec2 units(area.width / scale, area.height / scale);
    root.rect()->rect = {-units.x / 2, -units.y / 2, units.x, units.y};
    LayoutChildren(root);
    root.EachInChildren(
        &typeId<Renderer>, false, nullptr, [](void*, void* found) { static_cast<Renderer*>(found)->ClaimForCanvas(); });
}

Canvas* Canvas::Of(const SceneObject& object) { return object.GetComponentInParent<Canvas>(); }

Vec2 Canvas::ToCanvas(const SceneObject& parent, Vec2 screen) { return Vec2(parent.ToLocal(Vec3(screen, 0))); }

void DrawTree(const SceneObject& object, Painter& painter) { DrawObject(object, painter, {}); }

void Canvas::Draw(Painter& painter) {
    for (auto& child : object().children())
        DrawObject(*child, painter, Enter(object(), {}));
}

void Canvas::Raycast(Vec2 point, std::vector<PointerHit>& hits) {
    std::vector<PointerHit> back;
    for (auto& child : object().children())
        Collect(*child, point, Enter(object(), {}), back);
    hits.insert(hits.end(), back.rbegin(), back.rend());
}

bool CanvasGroup::Interactable(const SceneObject& object) {
    for (auto* o = &object; o; o = o->parent())
        if (auto* group = o->GetComponent<CanvasGroup>(); group && group->IsActiveAndEnabled()) {
            if (!group->interactable)
                return false;
            if (group->ignoreParentGroups)
                return true;
        }
    return true;
}

}
