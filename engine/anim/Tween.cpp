/*
 * Makes tweens and sets how they run. A factory takes a state from the room with Make and fills in
 * its values, mostly with a `begin` that notes the start and an `apply` that moves the target to a
 * given share. The Tween itself is only a handle: the chained methods and controls go through Get
 * and do nothing once it is stale. A sequence is a state too, which keeps the states of its parts
 * sorted by offset.
 */
#include "engine/anim/Tweens.h"

namespace Engine {

using State = Tween::State;

// ---- What moves ----
Tween Tween::ToField(Object* owner, float* field, int count, const float* to, float seconds) {
    auto tween = Tweens::Of(*owner).Make(owner, seconds);
    auto& s = *tween.state;
    s.field = field;
    s.count = count;
    // The values are copied because `to` points at a parameter of Tween::To, which is gone when
    // that returns. Its static_assert keeps the count within the four floats of a Vec4.
    for (int i = 0; i < count; ++i)
        s.to[i] = to[i];
    s.begin = [](State& t) {
        for (int i = 0; i < t.count; ++i)
            t.from[i] = t.field[i];
    };
    s.apply = [](State& t, float share) {
        for (int i = 0; i < t.count; ++i)
            t.field[i] = t.from[i] + (t.to[i] - t.from[i]) * share;
    };
    return tween;
}

// A place or size by axes: those that are not moved may be moved by others.
template <Vec3 (*Get)(SceneObject&), void (*Set)(SceneObject&, Vec3)>
static Tween Axes(Tween tween, State& s, Vec3 to, int first, int end) {
    // Here `count` holds the end of the axis range, not a number of axes: LocalMoveY passes 1 and
    // 2 and so writes y alone. The apply step reads the current value anew each time, which
    // preserves what others did to the remaining axes.
    s.to = Vec4(to, 0);
    s.first = first;
    s.count = end;
    s.begin = [](State& t) { t.from = Vec4(Get(t.Object()), 0); };
    s.apply = [](State& t, float share) {
        Vec3 now = Get(t.Object());
        for (int i = t.first; i < t.count; ++i)
            now[i] = t.from[i] + (t.to[i] - t.from[i]) * share;
        Set(t.Object(), now);
    };
    return tween;
}
// Adds what the share has grown by since the last time.
template <void (*Add)(SceneObject&, Vec3)> static Tween Added(Tween tween, State& s, Vec3 by) {
    s.to = Vec4(by, 0);
    s.begin = [](State& t) { t.last = 0; };
    // With by = 10, going from share 0.3 to 0.5 adds 2. When the share falls again, as on a yoyo's
    // way back, the difference is negative and takes the motion back.
    s.apply = [](State& t, float share) { Add(t.Object(), Vec3(t.to) * (share - std::exchange(t.last, share))); };
    return tween;
}

static Vec3 GetPlace(SceneObject& o) { return o.localPosition(); }
static void SetPlace(SceneObject& o, Vec3 p) { o.SetLocalPosition(p); }
static Vec3 GetScale(SceneObject& o) { return o.localScale(); }
static void SetScale(SceneObject& o, Vec3 s) { o.SetLocalScale(s); }
static Vec3 GetAnchored(SceneObject& o) { return Vec3(o.AddRect().anchoredPosition, 0); }
static void SetAnchored(SceneObject& o, Vec3 p) { o.AddRect().anchoredPosition = Vec2(p); }
static void AddPlace(SceneObject& o, Vec3 by) { o.SetLocalPosition(o.localPosition() + by); }
static void AddAnchored(SceneObject& o, Vec3 by) { SetAnchored(o, GetAnchored(o) + by); }
static void AddScale(SceneObject& o, Vec3 by) { o.SetLocalScale(o.localScale() + by); }
// Multiplying on the right turns about the object's own axes. Normalizing stops rounding errors
// from piling up over many small turns.
static void AddTurn(SceneObject& o, Vec3 by) { o.SetLocalRotation(glm::normalize(o.localRotation() * RotationOf(by))); }

// Declares `t` and `s` in the calling function, so it fits once per scope. `s` refers to the
// room's state, not to the handle, and stays good when `t` is copied into Axes, Added or Punch.
#define NEW(o, seconds)                                                                                                \
    Tween t = Tweens::Of(o).Make(&o, seconds);                                                                         \
    State& s = *t.state
Tween Tween::LocalMove(SceneObject& o, Vec3 to, float seconds) {
    NEW(o, seconds);
    return Axes<GetPlace, SetPlace>(t, s, to, 0, 3);
}
Tween Tween::LocalMoveX(SceneObject& o, float to, float seconds) {
    NEW(o, seconds);
    return Axes<GetPlace, SetPlace>(t, s, Vec3(to), 0, 1);
}
Tween Tween::LocalMoveY(SceneObject& o, float to, float seconds) {
    NEW(o, seconds);
    return Axes<GetPlace, SetPlace>(t, s, Vec3(to), 1, 2);
}
Tween Tween::AnchoredMove(SceneObject& o, Vec2 to, float seconds) {
    NEW(o, seconds);
    return Axes<GetAnchored, SetAnchored>(t, s, Vec3(to, 0), 0, 2);
}
Tween Tween::ScaleTo(SceneObject& o, Vec3 to, float seconds) {
    NEW(o, seconds);
    return Axes<GetScale, SetScale>(t, s, to, 0, 3);
}
Tween Tween::ScaleY(SceneObject& o, float to, float seconds) {
    NEW(o, seconds);
    return Axes<GetScale, SetScale>(t, s, Vec3(to), 1, 2);
}
Tween Tween::MoveBy(SceneObject& o, Vec3 by, float seconds) {
    NEW(o, seconds);
    return Added<AddPlace>(t, s, by);
}
Tween Tween::AnchoredMoveBy(SceneObject& o, Vec2 by, float seconds) {
    NEW(o, seconds);
    return Added<AddAnchored>(t, s, Vec3(by, 0));
}
Tween Tween::RotateBy(SceneObject& o, Vec3 angles, float seconds) {
    NEW(o, seconds);
    // The angles themselves grow with the share, so two full turns remain two turns; the slerp in
    // RotateTo would see no difference between start and end.
    return Added<AddTurn>(t, s, angles);
}
Tween Tween::ScaleBy(SceneObject& o, Vec3 by, float seconds) {
    NEW(o, seconds);
    return Added<AddScale>(t, s, by);
}

static Vec4 Packed(Quat q) { return {q.x, q.y, q.z, q.w}; }
// The Quat constructor takes w first while the Vec4 keeps it last. Packed and Unpacked must stay
// each other's inverse, or RotateTo mixes up the components.
static Quat Unpacked(Vec4 v) { return {v.w, v.x, v.y, v.z}; }
Tween Tween::RotateTo(SceneObject& o, Vec3 angles, float seconds) { return RotateTo(o, RotationOf(angles), seconds); }
Tween Tween::RotateTo(SceneObject& o, Quat rotation, float seconds) {
    NEW(o, seconds);
    s.to = Packed(rotation);
    s.begin = [](State& t) { t.from = Packed(t.Object().localRotation()); };
    s.apply = [](State& t, float share) {
        t.Object().SetLocalRotation(glm::slerp(Unpacked(t.from), Unpacked(t.to), share));  // takes the shorter way
    };
    return t;
}

Tween Tween::Along(SceneObject& o, Path path, float seconds, bool world) {
    NEW(o, seconds);
    s.path = std::make_unique<Path>(std::move(path));
    // No start value is noted: the first step puts the object on the path wherever it stood
    // before. Shares outside 0..1, as OutBack gives, extend the path's end pieces.
    s.apply = world ? [](State& t, float share) { t.Object().SetWorldPosition(t.path->At(share)); }
                    : [](State& t, float share) { t.Object().SetLocalPosition(t.path->At(share)); };
    return t;
}

// ---- Punches and shakes: out and back, added to whatever else moves the object ----
template <void (*Add)(SceneObject&, Vec3)>
static Tween Punch(Tween tween, State& s, Vec3 by, int vibrations, float elasticity) {
    s.to = Vec4(by, 0);
    // For a punch `count` is the number of half waves and `overshoot` the elasticity.
    s.count = std::max(1, vibrations);
    s.overshoot = elasticity;
    s.ease = Ease::Linear;
    s.begin = [](State& t) { t.last = 0; };
    s.apply = [](State& t, float share) {
        // With 10 vibrations the swing is 0.95 at share 0.05 and -0.85 at 0.15. Elasticity 0.5
        // turns the latter into -0.425, and elasticity 0 into +0.85.
        float swing = std::sin(share * float(t.count) * 3.14159265f) * (1 - share);
        // At the end the swing is exactly 0, so the last Add takes back whatever was still out.
        if (share >= 1)
            swing = 0;
        if (swing < 0)
            swing *= t.overshoot > 0 ? t.overshoot : -1;  // none: each swing goes out to the same side
        Add(t.Object(), Vec3(t.to) * (swing - std::exchange(t.last, swing)));
    };
    return tween;
}
Tween Tween::PunchPosition(SceneObject& o, Vec3 by, float seconds, int vibrations, float elasticity) {
    NEW(o, seconds);
    return Punch<AddPlace>(t, s, by, vibrations, elasticity);
}
Tween Tween::PunchRotation(SceneObject& o, Vec3 angles, float seconds, int vibrations, float elasticity) {
    NEW(o, seconds);
    return Punch<AddTurn>(t, s, angles, vibrations, elasticity);
}
Tween Tween::PunchScale(SceneObject& o, Vec3 by, float seconds, int vibrations, float elasticity) {
    NEW(o, seconds);
    return Punch<AddScale>(t, s, by, vibrations, elasticity);
}

Tween Tween::ShakePosition(
    SceneObject& o, Vec3 strength, float seconds, int vibrations, float randomness, bool fadeOut) {
    NEW(o, seconds);
    auto& random = Tweens::Of(o).random;
    int swings = std::max(1, vibrations);
    float angle = random.Range(0.0f, 360.0f);
    // Offsets from the object's place, beginning and ending at 0 so that the shake leaves no
    // displacement. They are drawn here once, so a looped shake repeats the same swings.
    std::vector<Vec3> points{Vec3(0)};
    // Each swing points opposite to the one before, give or take the randomness. With randomness 0
    // and a first angle of 30 degrees the next are 210 and 390, a straight line to and fro.
    for (int i = 0; i < swings; ++i, angle += 180 + random.Range(-randomness, randomness)) {
        // With 4 vibrations and fadeOut the sizes are 1, 0.75, 0.5 and 0.25.
        float size = fadeOut ? 1 - float(i) / float(swings) : 1, a = glm::radians(angle);
        points.push_back(strength * size * Vec3(std::cos(a), std::sin(a), std::cos(a * 0.7f)));
    }
    points.push_back(Vec3(0));
    s.points = std::make_unique<std::vector<Vec3>>(std::move(points));
    s.ease = Ease::Linear;
    s.begin = [](State& t) { t.from = Vec4(0); };
    s.apply = [](State& t, float share) {
        auto& p = *t.points;
        // Two swings make 4 points and 3 pieces: share 0.5 is place 1.5, halfway along piece 1. At
        // share 1 the index is held at 2 and part becomes 1, so p[i + 1] stays inside. The clamp
        // does the same for an ease that overshoots.
        float place = std::clamp(share, 0.0f, 1.0f) * float(p.size() - 1);
        auto i = std::min(std::size_t(place), p.size() - 2);
        float part = place - float(i);
        Vec3 now = glm::mix(p[i], p[i + 1], part * part * (3 - 2 * part));
        // `from` holds the offset applied last, not a start value. Only the difference is added,
        // so other motions of the object are kept.
        AddPlace(t.Object(), now - Vec3(t.from));
        t.from = Vec4(now, 0);
    };
    return t;
}
#undef NEW

Tween Tween::Value(Engine::Object* owner, float from, float to, float seconds, std::function<void(float)> set) {
    auto tween = Tweens::Of(*owner).Make(owner, seconds);
    auto& s = *tween.state;
    s.from.x = from;
    s.to.x = to;
    s.set = std::move(set);
    s.apply = [](State& t, float share) { t.set(t.from.x + (t.to.x - t.from.x) * share); };
    return tween;
}

// Sets neither `begin` nor `apply`: it just takes time and can carry callbacks.
Tween Tween::Wait(Engine::Object* owner, float seconds) { return Tweens::Of(*owner).Make(owner, seconds); }

// ---- Sequences ----
Tween Tween::Sequence(Engine::Object* owner) {
    // The duration starts at 0 and grows with each Insert and Interval.
    auto tween = Tweens::Of(*owner).Make(owner, 0);
    tween.state->sequence = true;
    tween.state->ease = Ease::Linear;
    return tween;
}

Tween& Tween::Insert(float at, Tween other) {
    auto* s = Get();
    auto* part = other.Get();
    // A state has a single parent, so a tween that is already part of a sequence is ignored, as
    // are stale handles and the sequence itself.
    if (!s || !part || part == s || part->parent)
        return *this;
    if (part->loops < 0)
        part->loops = 1;  // what never ends can't be followed by anything
    part->parent = s;
    // The delay moves into the offset and is then cleared, so it counts once: inserted at 1 with a
    // delay of 0.5, the part gets offset 1.5.
    part->offset = std::max(0.0f, at) + part->delay;
    part->delay = 0;
    // upper_bound places a part behind those with the same offset, so equal ones keep the order in
    // which they were added.
    auto place = std::upper_bound(
        s->parts.begin(), s->parts.end(), part, [](auto* a, auto* b) { return a->offset < b->offset; });
    s->parts.insert(place, part);
    // The time without the part's delay, so a tween joined to a delayed one does not inherit that
    // delay.
    s->lastAt = at;
    // A part that ends earlier leaves the duration alone. Total is read now, so loops must be set
    // on the part before it is added; later changes don't reach this duration.
    s->duration = std::max(s->duration, part->offset + part->Total());
    return *this;
}
Tween& Tween::Append(Tween next) {
    auto* s = Get();
    // Appending 0.3 s and then 0.2 s to an empty sequence gives offsets 0 and 0.3 and a duration
    // of 0.5.
    return s ? Insert(s->duration, next) : *this;
}
Tween& Tween::Join(Tween beside) {
    auto* s = Get();
    return s ? Insert(s->lastAt, beside) : *this;
}
Tween& Tween::Interval(float seconds) {
    if (auto* s = Get()) {
        s->duration += std::max(0.0f, seconds);
        // A Join after the interval thus starts at the end of the pause, not beside the tween
        // before it.
        s->lastAt = s->duration;
    }
    return *this;
}
Tween& Tween::Call(const Engine::Object* receiver, std::function<void()> call) {
    auto* s = Get();
    // The call is the OnComplete of an empty wait at the sequence's end. As that wait is now the
    // part added last, a following Join starts at the time of the call.
    return s ? Append(Wait(s->target, 0).OnComplete(receiver, std::move(call))) : *this;
}

// ---- How ----
Tween& Tween::Eased(Ease ease, float overshoot, float period) {
    if (auto* s = Get()) {
        s->ease = ease;
        // 0 means not given and leaves the old value, so a punch whose ease is changed keeps the
        // elasticity stored there.
        if (overshoot != 0)
            s->overshoot = overshoot;
        s->period = period;
    }
    return *this;
}
Tween& Tween::Eased(std::function<float(float)> shape) {
    if (auto* s = Get())
        s->shape = std::move(shape);
    return *this;
}
Tween& Tween::Delayed(float seconds) {
    if (auto* s = Get())
        s->delay = std::max(0.0f, seconds);
    return *this;
}
Tween& Tween::Looped(int times, Loop loop) {
    if (auto* s = Get()) {
        // 0 rounds count as one; a negative number stays, as the mark of an endless tween.
        s->loops = times ? times : 1;
        s->yoyo = loop == Loop::Yoyo;
    }
    return *this;
}
Tween& Tween::RealTime() {
    // The start has to be taken again from the real clock, since the old one was measured on the
    // other. Checking `real` keeps a second call from restarting the time.
    if (auto* s = Get(); s && !s->real) {
        s->real = true;
        s->start = s->room.Now(true);
    }
    return *this;
}
Tween& Tween::On(int when, const Engine::Object* receiver, std::function<void()> call) {
    // The receiver is asked for its Alive token here, so it must not be null while the tween is
    // active. The token is stored with the call.
    if (auto* s = Get())
        s->callbacks.push_back({State::When(when), receiver->Alive(), std::move(call)});
    return *this;
}
Tween& Tween::OnStart(const Engine::Object* receiver, std::function<void()> call) {
    return On(State::Start, receiver, std::move(call));
}
Tween& Tween::OnUpdate(const Engine::Object* receiver, std::function<void()> call) {
    return On(State::Update, receiver, std::move(call));
}
Tween& Tween::OnComplete(const Engine::Object* receiver, std::function<void()> call) {
    return On(State::Complete, receiver, std::move(call));
}
Tween& Tween::OnKill(const Engine::Object* receiver, std::function<void()> call) {
    return On(State::Kill, receiver, std::move(call));
}

// ---- Control ----
State* Tween::Get() const { return state && state->generation == generation && !state->dead ? state : nullptr; }
bool Tween::IsActive() const { return Get(); }
void Tween::Kill() {
    if (auto* s = Get())
        s->room.Kill(*s);
}
void Tween::Complete() {
    if (auto* s = Get())
        s->room.Complete(*s);
}
int Tween::KillAll(const Engine::Object& target, bool complete) { return Tweens::Of(target).KillAll(target, complete); }

}
