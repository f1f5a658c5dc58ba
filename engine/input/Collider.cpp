#include "engine/input/Collider.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneManager.h"
#include <algorithm>

namespace Engine {

// ---- boxes: asked in their own space, where they are upright ----
float BoxCollider::Meets(const Ray& ray) const {
    auto toLocal = glm::inverse(object().WorldMatrix());
    Vec3 from(toLocal * Vec4(ray.origin, 1)), along(toLocal * Vec4(ray.direction, 0)), half = size * 0.5f;
    float enter = 0, leave = std::numeric_limits<float>::max();
    for (int i = 0; i < 3; ++i) {
        float low = center[i] - half[i] - from[i], high = center[i] + half[i] - from[i];
        if (std::abs(along[i]) < 1e-9f) {
            if (low > 0 || high < 0)
                return -1;
            continue;
        }
        float a = low / along[i], b = high / along[i];
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    return enter <= leave ? enter : -1;
}

bool BoxCollider::Touches(Vec3 at, float radius) const {
    Vec3 local = object().ToLocal(at), half = size * 0.5f;
    Vec3 nearest = object().ToWorld(glm::clamp(local, center - half, center + half));
    return glm::length(nearest - at) <= radius;
}

// ---- spheres ----
std::pair<Vec3, float> SphereCollider::World() const {
    auto& m = object().WorldMatrix();
    float scale = std::max({glm::length(Vec3(m[0])), glm::length(Vec3(m[1])), glm::length(Vec3(m[2]))});
    return {object().ToWorld(center), radius * scale};
}

float SphereCollider::Meets(const Ray& ray) const {
    auto [middle, r] = World();
    Vec3 to = middle - ray.origin;
    float a = glm::dot(ray.direction, ray.direction), b = glm::dot(ray.direction, to), c = glm::dot(to, to) - r * r;
    if (c <= 0)
        return 0;  // begins inside
    float under = b * b - a * c;
    return under < 0 || b < 0 ? -1 : (b - std::sqrt(under)) / a;
}

bool SphereCollider::Touches(Vec3 at, float other) const {
    auto [middle, r] = World();
    return glm::length(middle - at) <= r + other;
}

// ---- questions to the scene ----
// Those that are on. A finger asks several times a frame, so nobody looks through the whole scene for them.
struct Colliders : Service {
    std::vector<Collider*> all;
    static std::vector<Collider*>& Of(World& world) {
        auto* known = world.FindService<Colliders>();
        return (known ? *known : world.AddService(std::make_unique<Colliders>())).all;
    }
};
void Collider::OnEnable() { Colliders::Of(world()).push_back(this); }
void Collider::OnDisable() { std::erase(Colliders::Of(world()), this); }

template <class F> static void EachCollider(World& world, std::uint32_t mask, F&& call) {
    for (auto* collider : Colliders::Of(world))
        if (mask >> collider->object().layer & 1)
            call(*collider);
}

std::vector<RayHit> RaycastAll(World& world, const Ray& ray, std::uint32_t mask) {
    std::vector<RayHit> hits;
    EachCollider(world, mask, [&](Collider& c) {
        if (float distance = c.Meets(ray); distance >= 0)
            hits.push_back({&c, distance, ray.At(distance)});
    });
    std::ranges::stable_sort(hits, {}, &RayHit::distance);
    return hits;
}

Collider* OverlapSphere(World& world, Vec3 center, float radius, std::uint32_t mask) {
    Collider* found = nullptr;
    EachCollider(world, mask, [&](Collider& c) {
        if (!found && c.Touches(center, radius))
            found = &c;
    });
    return found;
}

void WorldRaycaster::OnAwake() {
    if (auto* input = world().FindService<Input>())
        input->AddRaycaster(this);
}

void WorldRaycaster::Raycast(Vec2 screenPoint, std::vector<PointerHit>& hits) {
    auto* camera = GetComponent<Camera>();
    for (auto& hit : RaycastAll(world(), camera->ScreenToRay(screenPoint), eventMask & camera->cullingMask))
        hits.push_back({&hit.collider->object(), hit.point, hit.distance});
}

}
