#pragma once
#include "engine/anim/Animator.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/SceneObjectPool.h"
#include "match3/view/cells/CellSettings.h"
#include "match3/view/cells/LightOut.h"
#include "match3/view/FieldConstructor.h"

// What can lie in a cell. Each is a pooled template whose animator knows a few parameters; pictures follow the hits
// left. What flies off plays as an effect of its own, which outlives the part.
namespace Bramblewick::Match3::View {

class FieldView;
class ExtraGoalSettings;

struct CellFXEntry {
    int value = 0;  // played when so many hits are left
    std::string emitter;
    REFLECT(value, emitter)
};

class BlockerComponent : public BaseBehaviour, public PooledObject {
public:
    Link<SpriteRenderer> picture{this};
    std::vector<SpriteRef> looks;  // with 1, 2 … hits left; more look like the last
    std::vector<CellFXEntry> hitFX;
    Link<SpriteRenderer> chipSprite{this};  // of the box's colour, or of the bonus whose crop a chain's knot covers
    std::string spawnFX;                    // when it grows or is put there
    bool showIdle = false;                  // its animator runs on between hits

    virtual void Init(const Blocker& blocker, BaseChip held, FieldView& field);
    virtual void SetValue(int value);
    void Damage(int newValue, float time);  // the animator runs for so many seconds
    void Restore(int newValue, float time);
    void Spawn(float time);
    void ShowHint();
    void HideHint();
    bool IsAnimated() const { return animator->Enabled(); }

    void OnGetFromObjectPool() override { Reset(); }
    void OnPutIntoObjectPool() override { Reset(); }
    COMPONENT(BlockerComponent, BaseBehaviour, PooledObject)
    REFLECT(picture, looks, hitFX, chipSprite, spawnFX, showIdle)
protected:
    void OnAwake() override;
    FieldView* view = nullptr;

private:
    void Reset();
    void TurnOnAnim();
    void TurnOffAnim(float delay);
    Child<Animator> animator{this};
    struct Usual {
        SpriteRenderer* sprite;
        bool active;
        Vec3 position, scale;
    };
    std::vector<Usual> sprites;  // as the template has them
    std::vector<LightOut*> lightOuts;
    RoutineHandle turningOff;
};

// Opened by chips of one colour.
class ColorBoxComponent : public BlockerComponent {
public:
    std::vector<Link<SpriteRenderer>> swappableSprites;  // take the colour
    Link<SpriteRenderer> strap{this};                    // there while it takes more than one hit
    void Init(const Blocker& blocker, BaseChip held, FieldView& field) override;
    void SetValue(int value) override;
    COMPONENT(ColorBoxComponent, BlockerComponent)
    REFLECT(swappableSprites, strap)
private:
    Reference<CellSettings> settings{this};
};

class SurpriseBoxComponent : public BlockerComponent {
public:
    Link<SpriteRenderer> itemSprite{this};  // what it holds
    Vec3 itemScale{0.5f, 0.5f, 1};
    void Init(const Blocker& blocker, BaseChip held, FieldView& field) override;
    COMPONENT(SurpriseBoxComponent, BlockerComponent)
    REFLECT(itemSprite, itemScale)
private:
    Reference<ExtraGoalSettings> goals{this};
};

// The breakable layer on the ground.
class CrashTileComponent : public BaseBehaviour, public PooledObject {
public:
    Link<SpriteRenderer> picture{this};
    std::vector<SpriteRef> looks;  // with 1, 2 … hits left
    std::string hitFX;
    Link<SpriteRenderer> ground{this};  // the cell's floor: what is buried shows only once the tile has gone
    void Init(const CrashTile& tile, const SpriteRef& floor);
    void Damage(int newValue, FieldView& field);
    void OnGetFromObjectPool() override { animator->Rebind(); }
    void OnPutIntoObjectPool() override;
    COMPONENT(CrashTileComponent, BaseBehaviour, PooledObject)
    REFLECT(picture, looks, hitFX, ground)
private:
    void SetValue(int value);
    Child<Animator> animator{this};
};

// Filled hit by hit, until it gives what it holds.
class ContainerComponent : public BaseBehaviour, public PooledObject {
public:
    Link<SpriteRenderer> picture{this};
    std::vector<SpriteRef> looks;  // at stage 1, 2 …; the animator's state "Stage 3" shows that it is full
    std::string hitFX, openFX;
    virtual void Init(const Container& container, FieldView& field);
    void Hit(const Container& container, FieldView& field);
    void OnGetFromObjectPool() override { animator->Rebind(); }
    void OnPutIntoObjectPool() override { animator->Rebind(); }
    COMPONENT(ContainerComponent, BaseBehaviour, PooledObject)
    REFLECT(picture, looks, hitFX, openFX)
private:
    void SetStage(int stage);
    Child<Animator> animator{this};
    int stage = 0;
};
class BarrelComponent : public ContainerComponent {
public:
    Link<SpriteRenderer> cover{this};  // the colour that the level asks for
    void Init(const Container& container, FieldView& field) override;
    COMPONENT(BarrelComponent, ContainerComponent)
    REFLECT(cover)
private:
    Reference<CellSettings> settings{this};
};

}
