#pragma once
#include "engine/anim/Tween.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/SceneObjectPool.h"
#include "match3/model/QueuedViewController.h"

namespace Bramblewick::Match3::View {

class FieldView;  class ChipFX;  class BarrierPart;  struct ChipAnimator;

// One chip on the field: a pooled object whose parts below "Container" draw it. It follows its actor: where that is and
// which animations run are the rules' affair; here is how they look.
class ChipView : public BaseBehaviour, public PooledObject {
public:
    ChipActor* actor = nullptr;                 // the rules' side; none: a picture only
    Point Position() const { return actor ? actor->Position : Point::Default; }

    void Init(FieldView& field, BaseChip chip); // again whenever it becomes another chip
    void InitBarrier(const Barrier& barrier);
    void HighLight(bool state);                 // chosen by a tap
    void Press(bool down);                      // a finger lies on it: the answer within the same frame
    void SetActive(bool shown);
    void SetMoveTimer(int moves);
    void SetColorBottle(float level);
    BaseChip Chip() const { return chip; }
    FieldView& Field() const { return *field; }

    // ---- motions: each adds its own share, so that several at once sum up and end in the right place ----
    void Move(Vec3 displacement, float seconds, Ease ease = Ease::InOutSine);
    void JumpTo(Vec3 position);                 // now
    void RadialShake(Vec3 force, float seconds);                // out and back
    void ExplosionWave(Vec3 force, float seconds);              // out, back beyond, and home in one and a half times the duration
    // Falls one cell further. The chip gathers speed on its way, however many cells follow each other.
    void Fall(Vec3 displacement, float seconds);
    void FinishFall();
    bool IsFalling() const { return !way.empty(); }
    void Advance(float seconds);                // by the field, while it falls
    void EnterFrom(Direction direction) { entering = direction; }       // hidden as far as it is still outside

    // ---- parameters of its animators (assets/resources/animators/match3/chip.json) ----
    void SetBool(const char* parameter, bool value);
    void SetTrigger(const char* parameter);
    void ShowHint();
    void HideHint();
    void ShowHintTutorial();
    void HideHintTutorial();
    void SimpleShake() { SetBool("AffectByColorBomb", true); }
    template<class F> void ForeachAnimator(F&& action) { for (auto* a : animators) action(*a); }
    ChipFX* FX() const { return chipFX; }
    BarrierPart* Barrier() const { return barrier.get(); }

    void OnGetFromObjectPool() override;
    void OnPutIntoObjectPool() override;
    COMPONENT(ChipView, BaseBehaviour, PooledObject)
    REFLECT(highlight, mainContainer)
    Link<SceneObject> highlight{this};          // the frame of a chosen chip
    Link<SceneObject> mainContainer{this};      // where what the settings put inside a chip, and its barrier, are attached
private:
    void ShowPart(float share);
    SceneObject* container = nullptr;           // the child "Container": all that is hidden with the chip
    Dependency<SceneObjectPool> pool{this};
    FieldView* field = nullptr;
    BaseChip chip;
    std::vector<ChipAnimator*> animators;       // of the parts that are active
    ChipFX* chipFX = nullptr;
    Ptr<BarrierPart> barrier;
    std::vector<SceneObject*> interior;         // from the pool
    std::vector<Tween> motions;

    struct Leg { Vec3 rest; float speed; };     // of the way that is still to fall
    std::vector<Leg> way;
    float speed = 0;
    Direction entering = Direction::None;
};

}
