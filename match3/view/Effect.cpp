#include "match3/view/Effect.h"

namespace Bramblewick::Match3::View {

void Effect::OnAwake() { particles = object().GetComponentsInChildren<ParticleSystem>(true); }

void Effect::Play(Color color) {
    end = world().scheduler.Now() + seconds;
    auto takesColor = [&](const SceneObject& o) {
        return tinted.empty() ? &o == &object() : std::find(tinted.begin(), tinted.end(), o.name) != tinted.end();
    };
    for (auto* p : particles) {
        if (takesColor(p->object()))
            p->startColor = color;
        p->Stop(false, true);
        p->Play(false);
    }
    if (!tinted.empty())
        for (auto* s : object().GetComponentsInChildren<SpriteRenderer>(true))
            if (takesColor(s->object()))
                s->color = color.WithAlpha(s->color.a);
}

bool Effect::IsOver() const {
    return world().scheduler.Now() >= end && std::none_of(particles.begin(), particles.end(), [](auto* p) {
        return p->IsActiveAndEnabled() && p->IsAlive();
    });
}

void Effect::OnPutIntoObjectPool() {
    for (auto* p : particles)
        p->Stop(false, true);
}

}
