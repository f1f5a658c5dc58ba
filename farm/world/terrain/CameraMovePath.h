#pragma once
#include "engine/base/Math.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick::Farm::Camera {

// Where the camera may look, when a rectangle is too coarse.
struct CameraMovePath {
    virtual void Init() = 0;
    virtual bool InsideVolume(Engine::Vec3 point) const = 0;
    virtual Engine::Vec3 ClampPoint(Engine::Vec3 point) const = 0;

protected:
    ~CameraMovePath() = default;
};

// A corridor along circles, which holds inside a box. Both are written relative to the object.
class CameraMovePathComponent : public BaseBehaviour, public CameraMovePath {
public:
    struct Box {
        Engine::Vec3 center{0}, size{0};
        REFLECT(center, size)
    } volume;
    struct CameraMovePoint {
        Engine::Vec3 point{0};
        float radius = 5;
        REFLECT(point, radius)
    };
    std::vector<CameraMovePoint> points;

    void Init() override;
    bool InsideVolume(Engine::Vec3 point) const override;
    Engine::Vec3 ClampPoint(Engine::Vec3 point) const override;
    COMPONENT(CameraMovePathComponent, BaseBehaviour, CameraMovePath)
    REFLECT(volume, points)
};

}
