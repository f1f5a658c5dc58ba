#pragma once
#include "engine/input/Pointer.h"
#include "engine/render/Camera.h"

namespace Engine {

// A body that rays and fingers meet. Nothing is simulated: colliders answer questions only.
class Collider : public Component {
public:
    // The distance along the ray (in lengths of its direction) at which it enters; negative when it misses.
    virtual float Meets(const Ray& ray) const = 0;
    virtual bool Touches(Vec3 center, float radius) const = 0;
    COMPONENT(Collider, Component)
protected:
    void OnEnable() override;
    void OnDisable() override;
};

class BoxCollider : public Collider {
public:
    Vec3 center{0, 0, 0}, size{1, 1, 1};  // in the object's own space; a flat box (z 0) suits figures
    float Meets(const Ray& ray) const override;
    bool Touches(Vec3 center, float radius) const override;
    COMPONENT(BoxCollider, Collider)
    REFLECT(center, size)
};

class SphereCollider : public Collider {
public:
    Vec3 center{0, 0, 0};
    float radius = 0.5f;  // grows with the largest of the object's scales
    float Meets(const Ray& ray) const override;
    bool Touches(Vec3 center, float radius) const override;
    COMPONENT(SphereCollider, Collider)
    REFLECT(center, radius)
private:
    std::pair<Vec3, float> World() const;
};

struct RayHit {
    Collider* collider;
    float distance;
    Vec3 point;
};
// All that a ray meets, the nearest first; mask: bits of the layers that count.
std::vector<RayHit> RaycastAll(World& world, const Ray& ray, std::uint32_t mask = ~0u);
Collider* OverlapSphere(World& world, Vec3 center, float radius, std::uint32_t mask = ~0u);  // any; nullptr: none

// On a camera: pointers reach the colliders that it sees, behind everything on the canvases.
class WorldRaycaster : public Component, public IRaycaster {
public:
    std::uint32_t eventMask = ~0u;  // bits of the layers that hear of pointers
    int Priority() const override { return int(GetComponent<Camera>()->depth); }
    void Raycast(Vec2 screenPoint, std::vector<PointerHit>& hits) override;
    COMPONENT(WorldRaycaster, Component, IRaycaster)
    REFLECT(eventMask)
protected:
    void OnAwake() override;
};

}
