#pragma once
#include "engine/base/Event.h"
#include "engine/base/Random.h"
#include "engine/render/Renderer.h"

namespace Engine {

struct Span {  // a random value between both; in JSON [from, to]
    float from = 0, to = 0;
    Span() = default;
    Span(float value) : from(value), to(value) {}
    Span(float a, float b) : from(a), to(b) {}
};
template <> struct Reflection<Span> : RowReflection<Span, float> {};

struct Curve {  // straight between its points [time, value]; in JSON a list of them
    std::vector<Vec2> points;
    float At(float time, float otherwise = 1) const;
};
template <> struct Reflection<Curve> {
    static void Describe(Type& type);
};

enum class EmitterShape : std::uint8_t { Point, Circle, Ring, Box, Line };
ENUM(EmitterShape, Point, Circle, Ring, Box, Line)

struct Burst {
    float time = 0;
    Span count{10};
    REFLECT(time, count)
};
struct ParticleTrail {
    float time = 0, width = 0.1f;
    Color color;
    REFLECT(time, width, color)
};  // time 0: none

// A whole effect's look, as a template writes it. Lengths are the object's units, angles degrees.
struct ParticleSettings {
    float duration = 1;  // of emitting
    bool loop = false;
    float delay = 0;
    float rate = 0;  // particles a second
    std::vector<Burst> bursts;
    int maxParticles = 200;

    EmitterShape shape = EmitterShape::Point;
    Vec3 shapeSize{0.5f, 0.5f, 0};       // radius in x; half sides of a box; half a line's length in x
    float direction = 90, spread = 180;  // of the flight: 90 is up; 180 to either side: everywhere
    bool outwards = false;               // away from the shape's middle instead

    Span life{0.6f}, speed{1}, size{0.2f}, angle{0}, spin{0};
    std::vector<Color> colors;       // each particle takes one; none: white
    std::vector<SpriteRef> sprites;  // each particle takes one; none: a soft round spot
    float frameRate = 0;             // above 0: the sprites are an animation's frames instead

    float gravity = 0;  // downwards, units a second squared
    Vec3 force{0, 0, 0};
    float drag = 0;                                    // share of the speed lost in a second, roughly
    Curve sizeOverLife, alphaOverLife, speedOverLife;  // over 0..1; factors
    std::vector<Color> colorOverLife;                  // evenly spread, multiplied; none: unchanged
    bool alongFlight = false;                          // turned into the direction of flight
    float stretch = 0;                                 // longer by its speed times this
    bool local = false;                                // particles move with the object
    BlendMode blend = BlendMode::Normal;
    ParticleTrail trail;
    REFLECT(duration, loop, delay, rate, bursts, maxParticles, shape, shapeSize, direction, spread, outwards, life,
        speed, size, angle, spin, colors, sprites, frameRate, gravity, force, drag, sizeOverLife, alphaOverLife,
        speedOverLife, colorOverLife, alongFlight, stretch, local, blend, trail)
};

// Costs nothing while it neither emits nor has particles. Its random numbers are its own: effects never change a game.
class ParticleSystem : public Renderer {
public:
    ParticleSettings settings;  // code may change it at any time
    Color startColor;           // multiplied into new particles
    bool playOnEnable = true;
    int seed = 0;           // 0: from the object's number
    bool realTime = false;  // goes on while the game's time stands

    void Play(bool withChildren = true);                      // from the start when it has ended; goes on when paused
    void Stop(bool withChildren = true, bool clear = false);  // no new ones; those that live end their lives
    void Pause(bool withChildren = true);
    void Clear(bool withChildren = true);
    void Emit(int count);
    bool IsPlaying() const { return playing; }  // emitting or about to
    bool IsAlive() const { return playing || !particles.empty(); }
    int ParticleCount() const { return int(particles.size()); }
    Event<> onFinished;  // the last particle has gone, and no more will come

    void Draw(Painter& painter) override;
    Bounds LocalBounds() const override;
    COMPONENT(ParticleSystem, Renderer)
    REFLECT(settings, startColor, playOnEnable, seed, realTime)
protected:
    void OnAwake() override;  // settings that would hold up the game are an error, and nothing is seen of them
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Screen;
    void Advance(float seconds);
    void Spawn(float age);
    void Wake();  // onto the screen's list of those that move
    bool playing = false, paused = false, listed = false;
    int plays = 0;
    float time = 0, owed = 0;
    std::size_t nextBurst = 0;
    Random random;
    struct Particle {
        Vec3 position, velocity;
        float age, life, size, angle, spin;
        Color color;
        std::uint16_t sprite;
    };
    std::vector<Particle> particles;
    std::vector<std::vector<Vec4>> trails;  // one a particle, or none: points with their age
    SpriteRef spot;
};

// A ribbon behind a moving object.
class TrailRenderer : public Renderer {
public:
    float time = 0.5f;  // how long a point stays
    float startWidth = 0.2f, endWidth = 0;
    Color startColor, endColor{1, 1, 1, 0};
    SpriteRef sprite;  // along the ribbon, its left at the object; none: plain
    BlendMode blend = BlendMode::Normal;
    float minDistance = 0.05f;
    bool emitting = true;
    void Clear() { points.clear(); }
    void Draw(Painter& painter) override;
    Bounds LocalBounds() const override;
    COMPONENT(TrailRenderer, Renderer)
    REFLECT(time, startWidth, endWidth, startColor, endColor, sprite, blend, minDistance, emitting)
protected:
    void OnLateUpdate() override;
    void OnDisable() override;

private:
    struct Point {
        Vec3 position;
        float age;
    };
    std::vector<Point> points;  // the newest last
};

}
