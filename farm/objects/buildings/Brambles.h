#pragma once
#include "farm/figures/Figure.h"
#include "farm/world/FarmSettings.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

// A hedge of brambles around a land, of single pieces, so that each is drawn among what stands beside it. An animator
// moves `gone` and `shaken`: they go one after the other, beginning with the nearest. So does what stands within, each
// child of its child "Thicket".
class Brambles : public BaseBehaviour {
public:
    std::vector<Engine::Vec2> points;  // x and z; closed, a curve through them
    float distance = 1.55f;            // between pieces
    std::vector<std::string> figures{"hedge_straight", "hedge_clump"};
    Engine::Color color;
    float gone = 0, shaken = 0;  // 0..1
    COMPONENT(Brambles, BaseBehaviour)
    REFLECT(points, distance, figures, color, gone, shaken)
protected:
    void OnAwake() override;
    void OnLateUpdate() override;

private:
    struct Piece {
        Engine::Ptr<Engine::SceneObject> thing;
        Engine::Vec3 scale;
        float turn;  // 0..1: when it goes
    };
    std::vector<Piece> pieces;
    float shownGone = 0, shownShaken = 0;
};

// What it costs to open the land of the blocker that it stands in.
class PriceSign : public BaseBehaviour {
public:
    COMPONENT(PriceSign, BaseBehaviour)
protected:
    void OnStart() override;

private:
    Engine::Self<Engine::TextRenderer> text{this};
    Dependency<FarmSettingsAdapter> settings{this};
};

}
