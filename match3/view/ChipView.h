#pragma once
#include "engine/anim/Tween.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/SceneObjectPool.h"
#include "match3/model/ViewController.h"
#include "match3/view/ChipParts.h"

namespace Bramblewick::Match3::View {

class FieldView;

// One chip on the field: a pooled object whose parts below "Container" draw it. It follows its actor: where that is and
// which animations run are the rules' affair; here is how they look.
class ChipView : public BaseBehaviour, public PooledObject {
public:
    ChipActor* actor = nullptr;  // the rules' side
    Point Position() const { return actor ? actor->Position : Point::Default; }

    void Init(FieldView& field, BaseChip chip);  // again whenever it becomes another chip
    void Deinitialize();                         // gives back what was put inside it
    void InitBarrier(const Barrier& barrier);
    void BreakBarrier(const Barrier& newBarrier);
    void DropBarrier();  // no layer is left
    BaseChip Chip() const { return chip; }

    void HighLight(bool state);  // chosen by a tap
    void Press(bool down);       // a finger lies on it: the answer within the same frame
    void SetActive(bool shown) { container->SetActive(shown); }
    void SetMoveTimer(int moves);
    void SetColorBottle(float level);

    // ---- motions: each adds its own share, so that several at once sum up and end in the right place ----
    void Move(Vec3 displacement, float seconds, Ease ease = Ease::InOutSine) {
        Tween::MoveBy(object(), displacement, seconds).Eased(ease);
    }
    void Swap(Vec3 displacement, float seconds);  // leaves and arrives briskly
    void JumpTo(Vec3 position);                   // at once
    void RadialShake(Vec3 force, float seconds);  // out and back
    // Out, back beyond, and home in one and a half times the duration.
    void ExplosionWave(Vec3 force, float seconds, float delay);
    // Falls one cell further, at the rules' even speed but for its beginning: it gathers speed there, and lands as much
    // later.
    void Fall(Vec3 displacement, float seconds, Direction enters = Direction::None);
    void FinishFall() { landing = true; }  // once it has arrived
    bool IsFalling() const { return falling; }
    void Advance(float seconds);  // by the field, in each frame in which it falls

    // ---- how it looks meanwhile: parameters of animators/match3/chip.json ----
    void SetBool(const char* parameter, bool value);
    void SetTrigger(const char* parameter);
    void PlayFX(std::string ChipFX::* effect);  // where it is, in its colour
    void ShowHint();
    void Nudge(Vec3 way);  // a hint, too: it is to be dragged there
    void ShowHintTutorial();
    void HideHint();  // any of them
    void Tremble(bool state) { SetBool("AffectByColorBomb", state); }
    void SetOrderInLayer(int shift);  // all of it so far above its usual place: 10 while it passes in front

    void OnGetFromObjectPool() override;
    void OnPutIntoObjectPool() override;
    Link<SceneObject> highlight{this};      // the frame of a chosen chip
    Link<SceneObject> mainContainer{this};  // where what the settings put inside a chip, and its barrier, are attached
    COMPONENT(ChipView, BaseBehaviour, PooledObject)
    REFLECT(highlight, mainContainer)
protected:
    void OnAwake() override;

private:
    void SetHintWeight(float weight);
    void EndNudge();
    void ShowEntered();
    void StandStill();
    void Land();
    void ShowFalling(bool state);
    SceneObject* container = nullptr;  // the child "Container": all that is hidden with the chip
    FieldView* field = nullptr;
    BaseChip chip;
    ContainerBehaviour* body = nullptr;
    int orderShift = 0;
    Tween nudge;
    ChipFX* chipFX = nullptr;
    BarrierPart* barrier = nullptr;
    std::vector<SceneObject*> interior;  // from the pool

    // The way that it still has to fall, and how far the rules' even fall is ahead of it.
    std::vector<Vec3> way;
    float speed = 0, evenSpeed = 0, owed = 0, allowed = 0;
    bool falling = false, landing = false;
    Direction entering = Direction::None;  // hidden as far as it is still outside the edge
    Vec3 edge{0, 0, 0};
    std::vector<SpriteRenderer*> clipped;
};

}
