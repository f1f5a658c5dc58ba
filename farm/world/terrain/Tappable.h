#pragma once
#include "engine/input/Pointer.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Bramblewick::Farm::Camera {
class CameraController;
}

namespace Bramblewick::Farm::Terrain {

class TerrainInputHandler;

// Something on the map, beside its collider, that answers a tap, but not in a close-up. The ground hears of each press
// as well, so that drags, throws and pinches begin there, too.
class Tappable : public BaseBehaviour,
                 public Engine::IPointerDown,
                 public Engine::IPointerUp,
                 public Engine::IPointerClick {
public:
    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent& event) override;
    void OnPointerClick(Engine::PointerEvent& event) override;
    COMPONENT(Tappable, BaseBehaviour, Engine::IPointerDown, Engine::IPointerUp, Engine::IPointerClick)
protected:
    virtual void OnTap(Engine::PointerEvent& event) = 0;
    Reference<TerrainInputHandler> terrainInput{this};
    Reference<Camera::CameraController> cameraController{this};
};

}
