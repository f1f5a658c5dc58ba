#pragma once
#include "engine/input/Pointer.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Bramblewick::Farm::Terrain {
class TerrainInputHandler;
}

namespace Bramblewick::Farm::MapObjects::Decorations {

// Something on the farm, beside its collider, that answers a tap. The ground hears of each press as well: it may begin
// a drag.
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
    virtual void OnTap() {}

private:
    Reference<Terrain::TerrainInputHandler> terrainInput{this};
};

}
