#pragma once
#include "engine/anim/Tween.h"
#include "match3/model/Field.h"
#include "match3/view/FieldView.h"

namespace Bramblewick::Match3 {
class Match3GameDesign;
}

namespace Bramblewick::Match3::View {

struct GravityLineNode {
    Point point;
    bool isHole = false;
    Direction direction = Direction::Down;
};
using GravityLine = std::vector<GravityLineNode>;

// The ways that chips take, from where they come in. Holes are crossed when cells of the same direction lie behind
// them.
std::vector<GravityLine> GenerateGravityLines(const Field& field);

// Where a marker ends its way along a line: so much before the place, on the side that it comes from.
Vec3 GetNextPosition(Vec3 from, Vec3 to, float offset);

// A marker that runs along one line. Its moves follow each other.
class GravityLineView : public BaseBehaviour, public PooledObject {
public:
    Event<> OnComplete;  // shortly after the last move
    void MoveTo(Vec3 place, float seconds, std::function<void()> onStart);
    void Show() { shown->SetActive(true); }
    void Hide() { shown->SetActive(false); }
    Link<SceneObject> shown{this};
    void OnGetFromObjectPool() override {}
    void OnPutIntoObjectPool() override;
    COMPONENT(GravityLineView, BaseBehaviour, PooledObject)
    REFLECT(shown)
private:
    Vec3 last{0, 0, 0};
    Tween movingSequence;
};

// Shows every few seconds where chips fall, while the player thinks and the level wants it.
class GravityAnimation : public BaseBehaviour {
public:
    float waitingDelay = 5;  // seconds between two showings
    bool CanShow = false;
    void Build(const Field& field);
    void Enable();
    void Disable();  // what is on its way runs to its end
    void Clear();    // the level has gone
    bool IsWaiting() const { return waitingRoutine && !waitingRoutine->Done(); }
    COMPONENT(GravityAnimation, BaseBehaviour)
    REFLECT(waitingDelay)
private:
    void StartWaiting();
    void ShowAnimation();
    void Finish(GravityLineView& marker);
    Parent<FieldView> view{this};
    Dependency<Match3GameDesign> design{this};
    std::vector<GravityLine> gravityLines;
    double startWaitingTime = 0;
    int running = 0;       // markers on their way
    bool enabled = false;  // the player thinks
    RoutineHandle waitingRoutine;
};

}
