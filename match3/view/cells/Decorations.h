#pragma once
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/render/Particles.h"
#include "match3/view/cells/CellSettings.h"
#include "match3/view/FieldView.h"

// What lies between, beneath and beside the cells.
namespace Bramblewick::Match3::View {

class TeleportViewSettings;

// A wall on the edge between two cells. Its template lies in the middle between them.
class ObstacleComponent : public BaseBehaviour {
public:
    void Init(FieldView& field, const CellSettings& settings, const Obstacle& obstacle);
    bool IsViewForObstacle(const Obstacle& o) const { return begin == o.Begin() && end == o.End(); }
    void Hit(const Obstacle& after);  // with the hits that it has left
    COMPONENT(ObstacleComponent, BaseBehaviour)
private:
    Child<SpriteRenderer> sprite{this};
    FieldView* view = nullptr;
    const CellSettings* settings = nullptr;
    Point begin, end;
    std::string fx;
};

struct PortalViewParams {
    Direction direction = Direction::Down;
    std::vector<SpriteRef> sprites;  // of a spot in the water: its upper and its lower half
    bool flipSideSprite = false;     // the lower one, mirrored
};

// What is buried: a box with the picture of what lies in it on its lid.
class ToyBox : public BaseBehaviour {
public:
    void Init(const HiddenObjectSettings& where, const SpriteRef& inside);
    void Open();
    COMPONENT(ToyBox, BaseBehaviour)
private:
    Self<SpriteRenderer> box{this};
    Child<SpriteRenderer> lid{this, "Picture"};
};

// Where chips leave the field.
class PortalView : public BaseBehaviour {
public:
    virtual void Init(const PortalViewParams& parameters);
    COMPONENT(PortalView, BaseBehaviour)
};
class WaterSpotBehaviour : public PortalView {
public:
    Link<SpriteRenderer> topSprite{this}, bottomSprite{this};
    void Init(const PortalViewParams& parameters) override;
    COMPONENT(WaterSpotBehaviour, PortalView)
    REFLECT(topSprite, bottomSprite)
};

class TeleportBehaviour : public BaseBehaviour {
public:
    bool isEntrance = false;
    Link<SpriteRenderer> spriteRenderer{this};
    Link<Animator> anim{this};      // perhaps none
    std::string animHash = "Move";  // its trigger when a chip passes
    void Initialize(Direction direction);
    void Move() {
        if (anim)
            anim->SetTrigger(animHash);
    }
    COMPONENT(TeleportBehaviour, BaseBehaviour)
    REFLECT(isEntrance, spriteRenderer, anim, animHash)
private:
    Reference<TeleportViewSettings> settings{this};
};

// Runs round the cells of a hint.
class HintOutlineFXBehaviour : public BaseBehaviour, public PooledObject {
public:
    std::vector<Link<TrailRenderer>> trails;
    void Move(std::vector<Vec3> path, float speed);  // local places; closed, and on and on
    void Stop();
    void OnGetFromObjectPool() override {}
    void OnPutIntoObjectPool() override { Stop(); }
    COMPONENT(HintOutlineFXBehaviour, BaseBehaviour, PooledObject)
    REFLECT(trails)
private:
    Tween moveTweener;
};

}
