#include "match3/view/effects/Seeker.h"

namespace Bramblewick::Match3::View {

void Seeker::Initialize(const SeekerSprites& sprites) {
    body->sprite = sprites.body;
    leftWing->sprite = sprites.leftWing;
    rightWing->sprite = sprites.rightWing;
}

std::vector<Vec3> Seeker::CalculateFlyPath(Vec3 from, Vec3 to, const Engine::Curve& flightPath) {
    auto way = to - from;
    float length = glm::length(way);
    Vec3 along = length > 1e-5f ? way / length : Vec3(0), aside{-along.y, along.x, along.z};
    std::vector<Vec3> points;
    auto& keys = flightPath.points;
    for (std::size_t i = 1; i + 1 < keys.size(); ++i)
        points.push_back(from + along * (length * keys[i].x) + aside * keys[i].y);
    points.push_back(to);
    return points;
}

// Points its nose along the way.
void Seeker::Head(float angle) {
    object().SetLocalAngles({0, 0, angle + angleShift});
    body->object().parent()->SetLocalAngles({0, 0, std::sin(glm::radians(angle)) * lean - angle - angleShift});
}

void Seeker::Fly(Vec3 target, StepTimes T) {
    auto& o = object();
    auto points = CalculateFlyPath(o.localPosition(), target, flightPath);
    const float arrives = T[0] + T[1];
    auto motion = Motion(arrives + T[2] + T[3]);

    last = o.localPosition();
    motion.Insert(0, Tween::Value(this, 0, AngleOf(points[0] - last), T[0], [this](float angle) { Head(angle); }));
    points.insert(points.begin(), last);
    motion.Insert(T[0],
        Tween::Along(o, Engine::Path(std::move(points), Engine::PathShape::Smooth, false, 5), T[1])
            .Eased(Ease::InOutSine)
            .OnUpdate(this, [this] {
                auto now = object().localPosition();
                if (glm::distance(now, last) > 1e-4f)
                    Head(AngleOf(now - last));
                last = now;
            }));

    auto& container = *body->object().parent();
    motion.Insert(0, Tween::ScaleTo(container, 1.35f, T[0]).Eased(Ease::OutBack));
    motion.Insert(arrives - T[1] * 0.3f, Tween::ScaleTo(container, 1.0f, T[1] * 0.3f).Eased(Ease::InQuad));

    auto beat = Tween::Sequence(this);
    beat.Insert(0, Tween::RotateBy(leftWing->object(), {0, 0, 38}, 0.06f).Eased(Ease::InOutSine));
    beat.Insert(0, Tween::RotateBy(rightWing->object(), {0, 0, -38}, 0.06f).Eased(Ease::InOutSine));
    beat.Looped(-1, Tween::Loop::Yoyo);

    Tween::Sequence(this)
        .Interval(T[0])
        .Call(this, [this] { trail->SetActive(true); })
        .Interval(T[1])
        .Call(this, [this, &container] {
            container.SetActive(false);
            for (auto* p : trail->GetComponentsInChildren<ParticleSystem>())
                p->Stop(false);
            burst->SetActive(true);
        });
}

}
