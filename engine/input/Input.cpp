#include "engine/input/Input.h"
#include "engine/input/PassOn.h"
#include <algorithm>

namespace Engine {

void Input::Pointer(int id, PointerPhase phase, Vec2 position, int button) {
    queue.push_back({.kind = Raw::PointerKind, .id = id, .phase = phase, .position = position, .code = button});
}
void Input::Wheel(Vec2 position, Vec2 amount) {
    queue.push_back({.kind = Raw::WheelKind, .position = position, .amount = amount});
}
void Input::Key(int code, bool down) { queue.push_back({.kind = Raw::KeyKind, .code = code, .down = down}); }
void Input::Text(std::string utf8) { queue.push_back({.kind = Raw::TextKind, .text = std::move(utf8)}); }
bool Input::KeyDown(int code) const { return std::ranges::find(keysDown, code) != keysDown.end(); }

void Input::ReleaseAll() {
    for (auto& pointer : pointers)
        if (pointer->pressTime >= 0)
            queue.push_back({.kind = Raw::PointerKind,
                .id = pointer->id,
                .phase = PointerPhase::Cancel,
                .position = pointer->position});
}

std::vector<PointerHit> Input::RaycastAll(Vec2 position) const {
    std::erase_if(casters, [](auto& c) { return !c; });
    std::vector<std::pair<int, IRaycaster*>> active;
    for (auto& caster : casters)
        if (caster->IsActiveAndEnabled())
            if (auto* cast = static_cast<IRaycaster*>(caster->As(&typeId<IRaycaster>)))
                active.push_back({cast->Priority(), cast});
    std::ranges::stable_sort(active, [](auto& a, auto& b) { return a.first > b.first; });
    std::vector<PointerHit> hits;
    for (auto& [priority, cast] : active)
        cast->Raycast(position, hits);
    return hits;
}

PointerEvent& Input::Find(int id) {
    for (auto& p : pointers)
        if (p->id == id)
            return *p;
    auto& made = *pointers.emplace_back(std::make_unique<PointerEvent>());
    made.id = id;
    made.pressTime = -1;  // not pressed
    return made;
}

void Input::Refresh(PointerEvent& event) {
    event.hits = RaycastAll(event.position);
    event.hit = event.hits.empty() ? PointerHit{} : event.hits.front();
}

void Input::Hover(PointerEvent& event, SceneObject* over) {
    auto* now = event.entered.get();
    if (over == now)
        return;
    auto isAbove = [](SceneObject* upper, SceneObject* lower) {
        for (; lower; lower = lower->parent())
            if (lower == upper)
                return true;
        return false;
    };
    for (auto* o = now; o && !isAbove(o, over);) {
        auto* up = o->parent();
        Tell(o, &IPointerExit::OnPointerExit, event);
        o = up;
    }
    std::vector<SceneObject*> entering;
    for (auto* o = over; o && !isAbove(o, now); o = o->parent())
        entering.push_back(o);
    event.entered = over;
    for (auto* o : entering)
        Tell(o, &IPointerEnter::OnPointerEnter, event);
}

void Input::Press(PointerEvent& event) {
    event.pressPosition = event.position;
    event.pressTime = world().scheduler.RealNow();
    isTouched = true;
    event.pressHit = event.hit;
    event.dragging = event.cancelled = false;
    event.eligibleForClick = true;
    auto* front = event.hit.object.get();
    Hover(event, front);
    if (textFocus && !(front && FindHandler<ITextInput>(front) == &textFocus->object()))
        SetTextFocus(nullptr);
    event.clicked = FindHandler<IPointerClick>(front);
    event.dragged = FindHandler<IDrag>(front);
    auto* pressed = FindHandler<IPointerDown>(front);
    event.pressed = pressed ? pressed : event.clicked.get();
    Tell(pressed, &IPointerDown::OnPointerDown, event);
}

void Input::Move(PointerEvent& event, Vec2 position) {
    event.delta = position - event.position;
    event.position = position;
    Refresh(event);
    Hover(event, event.hit.object.get());
    if (event.pressTime < 0 || !event.dragged)
        return;
    if (!event.dragging && glm::length(event.position - event.pressPosition) >= dragThreshold * dpi / 160) {
        event.dragging = true;
        if (event.pressed != event.dragged) {  // the drag takes the press away, from a button in a list for one
            Tell(event.pressed.get(), &IPointerUp::OnPointerUp, event);
            event.pressed = nullptr;
            event.eligibleForClick = false;
        }
        Tell(event.dragged.get(), &IBeginDrag::OnBeginDrag, event);
    }
    if (event.dragging)
        Tell(event.dragged.get(), &IDrag::OnDrag, event);
}

void Input::Release(PointerEvent& event, bool click) {
    if (event.pressTime < 0)
        return;
    event.cancelled = !click;
    Tell(event.pressed.get(), &IPointerUp::OnPointerUp, event);
    if (click && event.eligibleForClick && event.clicked &&
        FindHandler<IPointerClick>(event.hit.object.get()) == event.clicked.get())
        Tell(event.clicked.get(), &IPointerClick::OnPointerClick, event);
    if (event.dragging)
        Tell(event.dragged.get(), &IEndDrag::OnEndDrag, event);
    event.pressTime = -1;
    event.dragging = event.eligibleForClick = false;
    event.pressed = event.dragged = event.clicked = nullptr;
}

void Input::Work(const Raw& raw) {
    switch (raw.kind) {
    case Raw::PointerKind: {
        auto& event = Find(raw.id);
        if (raw.phase == PointerPhase::Move)
            return Move(event, raw.position);
        if (raw.phase == PointerPhase::Down) {
            if (event.pressTime >= 0)
                return;  // a second mouse button while the first is held
            event.position = raw.position;
            event.delta = Vec2(0);
            event.button = raw.code;
            Refresh(event);
            return Press(event);
        }
        if (event.button != raw.code && raw.phase == PointerPhase::Up)
            return;
        event.delta = raw.position - event.position;
        event.position = raw.position;
        Refresh(event);
        Release(event, raw.phase == PointerPhase::Up);
        if (raw.id != 0)
            Hover(event, nullptr);
        return;
    }
    case Raw::WheelKind: {
        auto& event = Find(0);
        event.position = raw.position;
        event.scroll = raw.amount;
        Refresh(event);
        return Tell(FindHandler<IScroll>(event.hit.object.get()), &IScroll::OnScroll, event);
    }
    case Raw::KeyKind:
        if (raw.down) {
            keysDown.push_back(raw.code);
            if (textFocus)
                Guard(world(), "key",
                    [&] { static_cast<ITextInput*>(textFocus->As(&typeId<ITextInput>))->OnKey(raw.code); });
        }
        return;
    case Raw::TextKind:
        if (textFocus)
            Guard(world(), "text input",
                [&] { static_cast<ITextInput*>(textFocus->As(&typeId<ITextInput>))->OnText(raw.text); });
        return;
    }
}

void Input::OnFrame() {
    keysDown.clear();
    const double now = world().scheduler.RealNow();
    isTouched = std::ranges::any_of(pointers, [&](auto& p) { return p->pressTime > now - 1; });  // -1: not pressed
    auto raws = std::exchange(queue, {});
    bool released = false;
    for (auto raw = raws.begin(); raw != raws.end(); ++raw) {
        bool isPointer = raw->kind == Raw::PointerKind;
        // One tap a frame, also of two fingers: what it opens must lie over the buttons before the next one comes.
        if (isPointer && released && (raw->phase == PointerPhase::Down || raw->phase == PointerPhase::Up)) {
            queue.insert(queue.begin(), raw, raws.end());
            break;
        }
        released |= isPointer && raw->phase == PointerPhase::Up;
        if (enabled || !isPointer || raw->phase == PointerPhase::Up || raw->phase == PointerPhase::Cancel)
            Work(*raw);
    }
    std::erase_if(pointers, [](auto& p) { return p->id != 0 && p->pressTime < 0; });
    for (auto& p : pointers)
        if (p->pressTime >= 0)
            Refresh(*p);
}

void Input::SetTextFocus(Component* field) {
    if (textFocus == field)
        return;
    auto old = textFocus;
    textFocus = field;
    if (old)
        Guard(world(), "text focus", [&] { static_cast<ITextInput*>(old->As(&typeId<ITextInput>))->OnFocusLost(); });
}

void Input::Click(SceneObject& object) {
    PointerEvent event;
    event.hit.object = event.pressHit.object = &object;
    event.eligibleForClick = true;
    event.clicked = event.pressed = FindHandler<IPointerClick>(&object);
    Tell(FindHandler<IPointerDown>(&object), &IPointerDown::OnPointerDown, event);
    Tell(FindHandler<IPointerUp>(&object), &IPointerUp::OnPointerUp, event);
    Tell(event.clicked.get(), &IPointerClick::OnPointerClick, event);
}

}
