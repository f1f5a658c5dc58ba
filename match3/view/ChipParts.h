#pragma once
#include "engine/anim/Animator.h"
#include "engine/render/Renderer.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/SceneObjectPool.h"
#include "match3/model/Chip.h"

// What a chip's template is made of. FieldView finds the look; parts only show it.
namespace Bramblewick::Match3::View {

class FieldView;

struct ChipComponent { virtual void Initialize(BaseChip chip, FieldView& field) = 0; };

// A part that moves with the chip's animations, and that is raised in front of its neighbours for some of them.
struct ChipAnimator {
    virtual bool Active() const = 0;
    virtual Engine::Animator& Animator() = 0;
    virtual void MoveUpOrderInLayer() = 0;
    virtual void MoveDownOrderInLayer() = 0;
    virtual void RestoreOrderInLayer() = 0;
    virtual void SetOrderInLayer(int value) = 0;
};
struct ColorBottleChip { virtual void SetTint(Color tint) = 0; virtual void SetValue(float value) = 0; };
struct TriggerChip { virtual void SetMoveTimer(int value) = 0; };

class AbstractChipBehaviour : public BaseBehaviour, public ChipComponent, public ChipAnimator, public PooledObject {
public:
    static constexpr int sortingOrderShift = 10;
    Link<SpriteRenderer> spriteRenderer{this};
    bool Active() const override { return animator->IsActiveAndEnabled(); }
    Engine::Animator& Animator() override { return *animator; }
    void MoveUpOrderInLayer() override { spriteRenderer->order = defaultSortingOrder + sortingOrderShift; }
    void MoveDownOrderInLayer() override { spriteRenderer->order = defaultSortingOrder - sortingOrderShift; }
    void RestoreOrderInLayer() override { spriteRenderer->order = defaultSortingOrder; }
    void SetOrderInLayer(int value) override { spriteRenderer->order = defaultSortingOrder + value; }
    void OnGetFromObjectPool() override;
    void OnPutIntoObjectPool() override;
    COMPONENT(AbstractChipBehaviour, BaseBehaviour, ChipComponent, ChipAnimator, PooledObject)
    REFLECT(spriteRenderer)
protected:
    void OnAwake() override;
    Self<Engine::Animator> animator{this};
    int defaultSortingOrder = 0;
};

// The chip's own picture, with others that move and sort with it.
class ContainerBehaviour : public AbstractChipBehaviour {
public:
    std::vector<Link<SpriteRenderer>> additionalRenderers;
    void Initialize(BaseChip chip, FieldView& field) override;
    void MoveUpOrderInLayer() override;
    void MoveDownOrderInLayer() override;
    void RestoreOrderInLayer() override;
    void SetOrderInLayer(int value) override;
    void OnPutIntoObjectPool() override;
    COMPONENT(ContainerBehaviour, AbstractChipBehaviour)
    REFLECT(additionalRenderers)
protected:
    void OnAwake() override;
private:
    struct Usual { int order; bool active; };
    std::vector<Usual> usual;                   // of the additional ones
};

// A second picture over it, if the settings name one.
class AccessoryBehaviour : public AbstractChipBehaviour {
public:
    bool Active() const override { return object().ActiveInHierarchy(); }
    void Initialize(BaseChip chip, FieldView& field) override;
    void OnGetFromObjectPool() override;
    COMPONENT(AccessoryBehaviour, AbstractChipBehaviour)
};
class DropItemAccessoryBehaviour : public AccessoryBehaviour {
public:
    void Initialize(BaseChip chip, FieldView& field) override;
    COMPONENT(DropItemAccessoryBehaviour, AccessoryBehaviour)
};

class ColorBottleContainerBehaviour : public ContainerBehaviour, public ColorBottleChip {
public:
    Link<SpriteRenderer> fillSprite{this};
    void SetTint(Color tint) override { fillSprite->color = tint; }
    void SetValue(float value) override { fillSprite->Tweak([&](PropertyBlock& p) { p.SetFloat("_Fill", value); }); }
    COMPONENT(ColorBottleContainerBehaviour, ContainerBehaviour, ColorBottleChip)
    REFLECT(fillSprite)
};

class TriggerChipContainerBehaviour : public ContainerBehaviour, public TriggerChip {
public:
    Link<TextRenderer> text{this};
    void SetMoveTimer(int value) override { text->text = std::to_string(value); }
    COMPONENT(TriggerChipContainerBehaviour, ContainerBehaviour, TriggerChip)
    REFLECT(text)
};

// Shows the thing that the level's goal asks for.
class DropItemContainerBehaviour : public AbstractChipBehaviour {
public:
    void Initialize(BaseChip chip, FieldView& field) override;
    void OnPutIntoObjectPool() override;
    COMPONENT(DropItemContainerBehaviour, AbstractChipBehaviour)
};

// The layer over a chip: ice.
class BarrierPart : public BaseBehaviour, public PooledObject {
public:
    std::string hitFX;                          // plays in its place at each hit
    void Init(const Barrier& barrier) { animator->SetInt("Value", barrier.Value()); }
    void Hit(const Barrier& newBarrier);
    void SetFalling(bool falling) { animator->SetBool("Fall", falling); }
    void OnGetFromObjectPool() override { animator->Rebind(); }
    void OnPutIntoObjectPool() override { animator->Rebind(); }
    COMPONENT(BarrierPart, BaseBehaviour, PooledObject)
    REFLECT(hitFX)
private:
    Child<Animator> animator{this};
};

// What a chip scatters. The keys name effects that play in its place and outlive it; an empty one plays nothing.
class ChipFX : public BaseBehaviour {
public:
    std::string dismiss, createBonus, bonusPending, activatedColorBomb, affectByColorBomb, seekerTarget, land;
    COMPONENT(ChipFX, BaseBehaviour)
    REFLECT(dismiss, createBonus, bonusPending, activatedColorBomb, affectByColorBomb, seekerTarget, land)
};

}
