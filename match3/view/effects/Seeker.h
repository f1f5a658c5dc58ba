#pragma once
#include "match3/view/effects/Explosions.h"

namespace Bramblewick::Match3::View {

// A winged chip that turns to its target, flies there on a curve and bursts.
class Seeker : public MovingEffect {
public:
    float angleShift = 0;  // degrees from the flight's direction to its nose
    // How far the way bends aside: [share of the distance, units to the left]. Its first and last points aren't used.
    Engine::Curve flightPath;
    float lean = 35;  // degrees that what flies tilts into its way, while it keeps upright
    Link<SpriteRenderer> body{this}, leftWing{this}, rightWing{this};
    Link<SceneObject> trail{this}, burst{this};

    void Initialize(const SeekerSprites& sprites);
    void Fly(Vec3 target, StepTimes steps);  // turn, fly, burst, rest
    static std::vector<Vec3> CalculateFlyPath(Vec3 from, Vec3 to, const Engine::Curve& flightPath);
    COMPONENT(Seeker, MovingEffect)
    REFLECT(angleShift, flightPath, lean, body, leftWing, rightWing, trail, burst)
private:
    static float AngleOf(Vec3 way) { return way == Vec3(0) ? 0 : glm::degrees(std::atan2(-way.x, way.y)); }  // 0 is up
    void Head(float angle);
    Vec3 last{0, 0, 0};
};

}
