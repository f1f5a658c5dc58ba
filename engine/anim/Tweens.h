#pragma once
#include "engine/anim/Tween.h"
#include "engine/base/Random.h"
#include <algorithm>
#include <cmath>

namespace Engine {

class Tweens;

struct Tween::State {
    explicit State(Tweens& r) : room(r) {}
    enum When : std::uint8_t { Start, Update, Complete, Kill };
    struct Callback {
        When when;
        Life receiver;
        std::function<void()> call;
    };

    Tweens& room;
    unsigned generation = 0;
    bool dead = true, begun = false, ended = false, real = false, yoyo = false, sequence = false, firing = false,
         killOwed = false;
    Engine::Object* target = nullptr;
    Life life;                       // the target's
    double start = 0, position = 0;  // on its clock; seconds since it began
    float delay = 0, duration = 0;
    int loops = 1, round = 0;
    Ease ease = Ease::Default;
    float overshoot = 0, period = 0;
    std::function<float(float)> shape;
    std::vector<Callback> callbacks;

    void (*begin)(State&) = nullptr;
    void (*apply)(State&, float share) = nullptr;
    Vec4 from{0}, to{0};
    float last = 0;
    int first = 0, count = 0;
    float* field = nullptr;
    std::function<void(float)> set;
    std::unique_ptr<Path> path;
    std::unique_ptr<std::vector<Vec3>> points;

    State* parent = nullptr;
    float offset = 0, lastAt = 0;  // in the parent; of the part added last
    std::vector<State*> parts;     // in order of their offsets

    SceneObject& Object() const { return *static_cast<SceneObject*>(target); }
    float Total() const { return loops < 0 ? INFINITY : duration * float(loops); }
};

// All motions of a world. Ended ones keep their memory for the next.
class Tweens : public Service {
public:
    static Tweens& Of(const Object& object);
    explicit Tweens(World& world);

    Tween Make(Object* target, float seconds);
    void Step();
    void Kill(Tween::State& s);
    void Complete(Tween::State& s);
    int KillAll(const Object& target, bool complete);
    double Now(bool real) const;  // of what is happening: a motion's end while its callback runs
    Random random{20};            // shakes never change a game

private:
    using State = Tween::State;
    void Advance(State& s);
    void Play(State& s, double position, bool backwards = false);
    void PlayParts(State& s, double time, bool backwards);
    void Rewind(State& s);
    void Finish(State& s);
    void Fire(State& s, State::When when);
    void Release(State& s);
    std::vector<std::unique_ptr<State>> all;
    std::vector<State*> active, free;
    double moment[2] = {-1, -1};  // game time, real time
};

}
