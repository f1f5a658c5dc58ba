#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include <glm/gtc/matrix_transform.hpp>

namespace Engine {

bool Ray::MeetsPlaneY(float height, Vec3& point) const {
    float distance = (height - origin.y) / direction.y;
    if (!std::isfinite(distance) || distance < 0)
        return false;
    point = At(distance);
    return true;
}

Camera* Camera::Main(World& world) { return Screen::Of(world).MainCamera(); }
void Camera::OnEnable() { Screen::Of(world()).Add(this); }
void Camera::OnDisable() { Screen::Of(world()).Remove(this); }

Vec2 Camera::PixelSize() const { return target ? Vec2(target->width, target->height) : Screen::Of(world()).Size(); }
float Camera::Aspect() const {
    auto size = PixelSize();
    return size.x / size.y;
}

Mat4 Camera::ViewMatrix() const {
    return glm::inverse(glm::translate(Mat4(1), object().WorldPosition()) * glm::mat4_cast(object().WorldRotation()));
}
Mat4 Camera::ProjectionMatrix() const {
    float aspect = Aspect();
    if (orthographic)
        return glm::orthoLH_NO(-orthographicSize * aspect, orthographicSize * aspect, -orthographicSize,
            orthographicSize, nearClip, farClip);
    return glm::perspectiveLH_NO(glm::radians(fieldOfView), aspect, nearClip, farClip);
}

Vec3 Camera::WorldToViewport(Vec3 point) const {
    Vec4 seen = ViewMatrix() * Vec4(point, 1), clip = ProjectionMatrix() * seen;
    float w = clip.w == 0 ? 1e-6f : clip.w;
    return {clip.x / w * 0.5f + 0.5f, clip.y / w * 0.5f + 0.5f, seen.z};
}
Vec3 Camera::ViewportToWorld(Vec3 point) const {
    float half = orthographic ? orthographicSize : std::tan(glm::radians(fieldOfView) / 2) * point.z;
    Vec4 seen{(point.x * 2 - 1) * half * Aspect(), (point.y * 2 - 1) * half, point.z, 1};
    return object().WorldPosition() + object().WorldRotation() * Vec3(seen);
}
Vec3 Camera::WorldToScreen(Vec3 point) const { return WorldToViewport(point) * Vec3(PixelSize(), 1); }
Vec3 Camera::ScreenToWorld(Vec3 point) const { return ViewportToWorld(point / Vec3(PixelSize(), 1)); }

Ray Camera::ScreenToRay(Vec2 point) const {
    Vec3 from = ScreenToWorld({point, nearClip}), to = ScreenToWorld({point, nearClip + 1});
    return {from, glm::normalize(to - from)};
}

bool Camera::Render(RenderTarget& into, std::uint32_t mask) {
    auto* graphics = world().FindService<Graphics>();
    if (graphics)
        graphics->Render(*this, into, mask ? mask : cullingMask);
    return graphics;
}

Quat LookRotation(Vec3 forward, Vec3 up) {
    if (glm::dot(forward, forward) < 1e-12f)
        return Quat(1, 0, 0, 0);
    Vec3 z = glm::normalize(forward), x = glm::cross(up, z);
    if (glm::dot(x, x) < 1e-9f)
        x = glm::cross(Vec3(0, 0, z.y > 0 ? -1 : 1), z);  // straight up or down
    x = glm::normalize(x);
    return glm::normalize(glm::quat_cast(glm::mat3(x, glm::cross(z, x), z)));
}

}
