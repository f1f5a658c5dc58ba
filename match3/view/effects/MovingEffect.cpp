#include "match3/view/effects/MovingEffect.h"

namespace Bramblewick::Match3::View {

void MovingEffect::OnAwake() {
    Effect::OnAwake();
    auto remember = [this](auto& self, SceneObject& o) -> void {
        for (auto& child : o.children()) {
            auto* p = child->GetComponent<SpriteRenderer>();
            parts.push_back(
                {child.get(), child->localPosition(), child->localScale(), child->localRotation(), child->ActiveSelf(),
                    p, p ? p->sprite : SpriteRef(), p ? p->color : Color{}, p ? p->size : Vec2(0), p ? p->order : 0});
            self(self, *child);
        }
    };
    remember(remember, object());
}

void MovingEffect::OnPutIntoObjectPool() {
    Effect::OnPutIntoObjectPool();
    Tween::KillAll(*this);
    shown = 0;
    for (auto& p : parts) {
        p.object->SetLocalPosition(p.position);
        p.object->SetLocalScale(p.scale);
        p.object->SetLocalRotation(p.rotation);
        p.object->SetActive(p.active);
        if (!p.picture)
            continue;
        p.picture->SetEnabled(true);
        p.picture->sprite = p.sprite;
        p.picture->color = p.color;
        p.picture->size = p.size;
        p.picture->order = p.order;
    }
}

Tween MovingEffect::Motion(float seconds) {
    Last(seconds);
    if (seconds > shown) {
        shown = seconds;
        hiding.Kill();
        hiding = Tween::Sequence(this).Interval(seconds).Call(this, [this] {
            for (auto& p : parts)
                if (p.picture)
                    p.picture->SetEnabled(false);
        });
    }
    return Tween::Sequence(this);
}

}
