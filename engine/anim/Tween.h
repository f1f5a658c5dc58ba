#pragma once
#include "engine/anim/Easing.h"
#include "engine/anim/Path.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace Engine {

// A motion under way. The value may be copied and kept; it goes stale when the motion has ended.
//
//     Tween::LocalMove(chip, {x, y, 0}, 0.3f).Eased(Ease::OutBack).OnComplete(this, [this] { Landed(); });
//     Tween::To(image, image->color.a, 0.0f, 0.2f).Delayed(1).RealTime();
//     Tween::Sequence(this).Append(Tween::ScaleTo(o, 1.2f, 0.1f)).Append(Tween::ScaleTo(o, 1, 0.2f)).Looped(-1);
//
// A motion takes its start value when it begins, ends with its target, and then calls nobody. A duration of 0 brings
// the target to its end at the next frame's motion. Ending an object in a callback is fine.
class Tween {
public:
    struct State;  // the room's own

    // ---- what moves: the target comes first, places are relative to the parent ----
    static Tween LocalMove(SceneObject& o, Vec3 to, float seconds);
    static Tween LocalMoveX(SceneObject& o, float to, float seconds);
    static Tween LocalMoveY(SceneObject& o, float to, float seconds);
    static Tween AnchoredMove(SceneObject& o, Vec2 to, float seconds);  // on a canvas
    static Tween ScaleTo(SceneObject& o, Vec3 to, float seconds);
    static Tween ScaleTo(SceneObject& o, float to, float seconds) { return ScaleTo(o, Vec3(to), seconds); }
    static Tween ScaleY(SceneObject& o, float to, float seconds);
    static Tween RotateTo(SceneObject& o, Vec3 angles, float seconds);  // the shortest way
    static Tween RotateTo(SceneObject& o, Quat rotation, float seconds);
    static Tween Along(SceneObject& o, Path path, float seconds, bool world = false);

    // Each adds only its own share, so that several at once sum up, with each other and with the code's own changes.
    static Tween MoveBy(SceneObject& o, Vec3 by, float seconds);
    static Tween AnchoredMoveBy(SceneObject& o, Vec2 by, float seconds);
    static Tween RotateBy(SceneObject& o, Vec3 angles, float seconds);  // any number of turns
    static Tween ScaleBy(SceneObject& o, Vec3 by, float seconds);
    // Out and back so many times, weaker and weaker; elasticity 0..1: how far it swings to the other side.
    static Tween PunchPosition(SceneObject& o, Vec3 by, float seconds, int vibrations = 10, float elasticity = 1);
    static Tween PunchRotation(SceneObject& o, Vec3 angles, float seconds, int vibrations = 10, float elasticity = 1);
    static Tween PunchScale(SceneObject& o, Vec3 by, float seconds, int vibrations = 10, float elasticity = 1);
    // So many swings up to the strength; randomness in degrees: how far each strays from the line of the one before.
    static Tween ShakePosition(
        SceneObject& o, Vec3 strength, float seconds, int vibrations = 10, float randomness = 90, bool fadeOut = true);

    // A field of an object: float, Vec2, Vec3 or Color.
    template <class T> static Tween To(Object* owner, T& field, std::type_identity_t<T> to, float seconds);
    static Tween Value(Object* owner, float from, float to, float seconds, std::function<void(float)> set);
    static Tween Wait(Object* owner, float seconds);

    // ---- sequences: what is added belongs to the sequence, with its delay, loops and callbacks ----
    static Tween Sequence(Object* owner);
    Tween& Append(Tween next);  // after all that is there
    Tween& Join(Tween beside);  // together with the one added last
    Tween& Insert(float at, Tween other);
    Tween& Interval(float seconds);
    Tween& Call(const Object* receiver, std::function<void()> call);  // forwards only, not on a yoyo's way back

    // ---- how ----
    Tween& Eased(Ease ease, float overshoot = 0, float period = 0);
    Tween& Eased(std::function<float(float)> shape);  // 0..1 to 0..1: a curve from data
    Tween& Delayed(float seconds);
    enum class Loop : std::uint8_t { Restart, Yoyo };
    Tween& Looped(int times, Loop loop = Loop::Restart);  // negative: endless
    Tween& RealTime();                                    // goes on while the game is paused
    Tween& OnStart(const Object* receiver, std::function<void()> call);
    Tween& OnUpdate(const Object* receiver, std::function<void()> call);  // after each change
    Tween& OnComplete(const Object* receiver, std::function<void()> call);
    Tween& OnKill(const Object* receiver, std::function<void()> call);  // however it ended, also after OnComplete

    // ---- control ----
    bool IsActive() const;    // under way or waiting to begin
    void Kill();              // stays where it is; OnComplete is dropped
    void Complete();          // to the end now, OnComplete included; an endless one to the end of its round
    Until Finished() const {  // co_await tween.Finished()
        return {[t = *this] { return !t.IsActive(); }};
    }
    static int KillAll(const Object& target, bool complete = false);  // how many there were

private:
    friend class Tweens;
    State* state = nullptr;
    unsigned generation = 0;
    State* Get() const;
    Tween& On(int when, const Object* receiver, std::function<void()> call);
    static Tween ToField(Object* owner, float* field, int count, const float* to, float seconds);
};

template <class T> Tween Tween::To(Object* owner, T& field, std::type_identity_t<T> to, float seconds) {
    static_assert(sizeof(T) % sizeof(float) == 0 && sizeof(T) <= 4 * sizeof(float) && std::is_trivially_copyable_v<T> &&
        !std::is_integral_v<T>);
    return ToField(owner, reinterpret_cast<float*>(&field), sizeof(T) / sizeof(float),
        reinterpret_cast<const float*>(&to), seconds);
}

// Chance for what is only seen: it never changes how a game goes on.
Random& ChanceForShow(const Object& anyone);

void AnimationModule(World& world);  // animators; tweens need no module

}
