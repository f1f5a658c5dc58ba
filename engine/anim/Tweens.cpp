#include "engine/anim/Tweens.h"

namespace Engine {

Tweens& Tweens::Of(const Object& object) {
    auto& world = object.world();
    if (auto* known = world.FindService<Tweens>())
        return *known;
    return world.AddService(std::make_unique<Tweens>(world));
}

Random& ChanceForShow(const Object& anyone) { return Tweens::Of(anyone).random; }

Tweens::Tweens(World& world) {
    world.onTweens.Add(this, [this] { Step(); });
}

double Tweens::Now(bool real) const {
    if (moment[real] >= 0)
        return moment[real];
    auto& clock = world().scheduler;
    return real ? clock.RealNow() : clock.Now();
}

Tween Tweens::Make(Object* target, float seconds) {
    if (free.empty())
        free.push_back(all.emplace_back(std::make_unique<State>(*this)).get());
    auto* s = free.back();
    free.pop_back();
    s->dead = false;
    s->target = target;
    s->life = target->Alive();
    s->duration = seconds > 0 ? seconds : 0;
    s->start = Now(false);
    active.push_back(s);
    Tween tween;
    tween.state = s;
    tween.generation = s->generation;
    return tween;
}

void Tweens::Release(State& s) {
    ++s.generation;
    s.begun = s.ended = s.real = s.yoyo = s.sequence = false;
    s.target = nullptr;
    s.life = {};
    s.position = 0;
    s.delay = s.overshoot = s.period = s.last = s.offset = s.lastAt = 0;
    s.loops = 1;
    s.round = s.first = s.count = 0;
    s.ease = Ease::Default;
    s.shape = nullptr;
    s.set = nullptr;
    s.callbacks.clear();
    s.begin = nullptr;
    s.apply = nullptr;
    s.path = nullptr;
    s.points = nullptr;
    s.parent = nullptr;
    s.parts.clear();
    free.push_back(&s);
}

void Tweens::Step() {
    for (std::size_t i = 0, count = active.size(); i < count; ++i) {
        auto& s = *active[i];
        if (s.dead || s.parent)
            continue;
        if (!s.life) {
            Kill(s);
            continue;
        }
        try {
            Advance(s);
        } catch (...) {
            world().journal.Exception("tween", std::current_exception());
            Kill(s);
        }
    }
    moment[0] = moment[1] = -1;
    std::size_t kept = 0;
    for (auto* s : active)
        if (!s->dead || (s->parent && !s->parent->dead))
            active[kept++] = s;  // a sequence still knows its dead parts
        else
            Release(*s);
    active.resize(kept);
}

void Tweens::Advance(State& s) {
    auto& clock = world().scheduler;
    double end = s.real ? clock.RealFrameEnd() : clock.FrameEnd();
    double position = end - s.start - s.delay;
    if (position < -1e-9)
        return;
    bool over = position + 1e-6 >= s.Total();
    if (over)
        position = s.Total();
    moment[0] = clock.FrameEnd();
    moment[1] = clock.RealFrameEnd();
    if (over)
        moment[s.real] = std::min(end, s.start + s.delay + position);  // what follows it begins exactly there
    Play(s, position);
    if (over && !s.dead)
        Finish(s);
}

// Callbacks may add others, and may end the motion; then its last ones follow when these are done.
void Tweens::Fire(State& s, State::When when) {
    if (s.callbacks.empty())
        return;
    auto list = std::exchange(s.callbacks, {});
    s.firing = true;
    for (auto& c : list)
        if (c.when == when && c.receiver && (!s.dead || when == State::Kill))
            Guard(world(), "tween", c.call);
    s.firing = false;
    std::move(s.callbacks.begin(), s.callbacks.end(), std::back_inserter(list));
    s.callbacks = std::move(list);
    if (std::exchange(s.killOwed, false))
        Fire(s, State::Kill);
}

void Tweens::Play(State& s, double position, bool backwards) {
    if (!s.life)
        return;
    if (!s.begun) {
        s.begun = true;
        Fire(s, State::Start);
        if (s.dead)
            return;
        if (s.begin)
            s.begin(s);
    }
    s.position = position;
    int round = 0;
    double time = s.duration;
    if (s.duration > 0) {
        round = int(position / s.duration + 1e-6);
        time = std::max(0.0, position - round * double(s.duration));
        if (s.loops > 0 && round >= s.loops) {
            round = s.loops - 1;
            time = s.duration;
        }
    }
    auto back = [&](int r) { return s.yoyo && r % 2; };
    if (s.sequence) {
        for (; s.round < round && !s.dead; ++s.round) {
            PlayParts(s, back(s.round) ? 0 : s.duration, back(s.round));
            if (!s.yoyo)
                Rewind(s);
        }
        if (s.round > round) {  // only when a sequence around it goes back
            if (!s.yoyo)
                for (auto* part : s.parts)
                    if (part->life)
                        Play(*part, part->Total(), true);
            s.round = round;
        }
        if (!s.dead)
            PlayParts(s, back(round) ? s.duration - time : time, back(round) != backwards);
    } else if (s.apply) {
        float share = s.duration > 0 ? float(time / s.duration) : 1;
        if (back(round))
            share = 1 - share;
        s.apply(s, s.shape ? s.shape(share) : Shape(s.ease, share, s.overshoot, s.period));
    }
    if (!s.dead)
        Fire(s, State::Update);
}

void Tweens::PlayParts(State& s, double time, bool backwards) {
    auto one = [&](State& part) {
        if (part.dead || s.dead)
            return;
        double total = part.Total(), at = time - part.offset;
        if (backwards) {
            if (!part.begun || at >= total)
                return;
            if (part.position <= 0 && !part.ended)
                return;
            part.ended = false;
            Play(part, std::max(0.0, at), true);
        } else {
            if (at < -1e-9 || part.ended)
                return;
            bool over = at + 1e-6 >= total;
            Play(part, over ? total : std::max(0.0, at));
            if (over) {
                part.ended = true;
                Fire(part, State::Complete);
            }
        }
    };
    if (backwards)
        for (auto i = s.parts.size(); i--;)
            one(*s.parts[i]);
    else
        for (std::size_t i = 0; i < s.parts.size(); ++i)
            one(*s.parts[i]);
}

void Tweens::Rewind(State& s) {
    for (auto i = s.parts.size(); i--;) {
        auto& part = *s.parts[i];
        if (part.begun && !part.dead)
            Play(part, 0, true);
        part.ended = false;
        part.round = 0;
    }
}

void Tweens::Finish(State& s) {
    Fire(s, State::Complete);
    if (!s.dead)
        Kill(s);
}

void Tweens::Kill(State& s) {
    if (std::exchange(s.dead, true))
        return;
    if (s.firing)
        s.killOwed = true;
    else
        Fire(s, State::Kill);
    for (auto* part : s.parts)
        Kill(*part);
}

void Tweens::Complete(State& s) {
    if (s.parent)
        return;
    double end = s.loops < 0 ? (std::floor(s.position / std::max(s.duration, 1e-6f)) + 1) * s.duration : s.Total();
    Play(s, end);
    if (!s.dead)
        Finish(s);
}

int Tweens::KillAll(const Object& target, bool complete) {
    int count = 0;
    for (std::size_t i = 0, size = active.size(); i < size; ++i) {
        auto& s = *active[i];
        if (s.dead || s.target != &target)
            continue;
        ++count;
        if (complete && !s.parent)
            Complete(s);
        else
            Kill(s);
    }
    return count;
}

}
