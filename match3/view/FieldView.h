#pragma once
#include "match3/model/Field.h"
#include "match3/view/Background.h"
#include "match3/view/ChipSettings.h"
#include "match3/view/ChipView.h"
#include "match3/view/FieldConstructor.h"

namespace Bramblewick::Match3 {
class Match3GameController;
}

namespace Bramblewick::Match3::View {

// ---- What stands beside the field view and shows the rest. Each is a component below the field's object in
// scenes/Match.json; FieldView finds it by its interface. While one is missing, the level plays on without that
// picture. ----

// Cells and what lies in and between them: match3/view/cells
class CellPictures {
public:
    // All that stands still: cells, outline, water, portals, hidden objects, walls.
    virtual void Build(const Field& field) = 0;
    virtual void CellAdded(CellActor& actor) = 0;  // one for each cell, after Build
    virtual void End() = 0;                        // the level has gone
    virtual void Explosion(float seconds) = 0;     // something bright goes off above them
    virtual void Play(Animation& animation) = 0;   // acts LightOut to BlockerSpawn, and HitObstacle: see Step below
    virtual void Stopped(Animation&) {}
    virtual void TeleportMoves(Point entrance, Point exit) = 0;  // a chip passes through
    virtual void CollectHiddenObject(Point leftTopAngle) = 0;    // its flight has begun
    virtual void SetShowingGravityState(bool show) = 0;
    virtual void CascadeFinished(const MatchLine& possibleMove, bool shouldOutline) = 0;
    virtual void HideHint() = 0;
    // Fades all, with the HUD's SetAlpha, when a level is won. A level that goes meanwhile hears no more of it.
    virtual void HideField(std::function<void()> onComplete) = 0;

protected:
    ~CellPictures() = default;
};

// Explosions, flights and all that covers the field: match3/view/effects
class EffectPictures {
public:
    virtual void Play(Animation& animation) = 0;  // acts Horizontal to LevelComplete, but HitObstacle
    virtual void Stopped(Animation&) {}

protected:
    ~EffectPictures() = default;
};

// Where things fly to, as screen pixels from the bottom left: match3/view/hud
class HudPlaces {
public:
    virtual Vec2 GetGoalPosition(int spot) = 0;
    virtual Vec2 GetCoinPosition() = 0;
    virtual Vec2 GetCountPosition() = 0;  // the moves
    virtual Vec2 AnimalBoosterRoot() = 0;
    virtual Vec2 BoosterRoot() = 0;          // the basket of those that were taken along
    virtual void SetAlpha(float alpha) = 0;  // of all that fades with the field at the end of a level
    virtual void ShowLevelCompleteMessage() {}

protected:
    ~HudPlaces() = default;
};

// The picture of a running field. It is told what there is and each step of each animation, and hands them on to chips,
// cells and effects. Find it by Reference<FieldView>.
//
// How to show an animation: Play comes at the beginning of each step, with animation.step 0, 1 … and the number of
// steps once more at the end of the last. All that it shows stands in animation.shown, its lengths in
// Seconds(animation, step). Start motions that take exactly that long; wait for nothing, and never touch the rules.
// `animation.picture` is the player's own, to remember an object from step to step.
class FieldView : public BaseBehaviour, public FieldPictures {
public:
    const Match3::Field& Field() const { return *field; }
    const Match3::Field* FindField() const { return field; }  // nullptr before a level and after it
    const FieldGrid& Grid() const { return grid; }
    Vec3 Local(Point p) const { return grid.FieldToLocal(p); }  // below the field's root
    Vec3 Local(Vec2 screen) const;                              // a place on the screen: of the HUD, of a finger
    FieldConstructor& Constructor() { return *constructor; }
    HudPlaces* Hud() const;  // nullptr while there is none
    // A goal's place for a flight's end: shown.location when it has one, else the goal's box.
    Vec3 GoalPlace(const Shown& shown) const;

    static float Seconds(const Animation& a, int step) {
        return Timeline::StepsFor(a.time[step]) / float(Timeline::stepsPerSecond);
    }
    static float Seconds(const Animation& a);  // of all its steps

    ChipView* ChipAt(Point p) const;  // nullptr while it is between two cells, or on its way out

    FieldShakeController& Shaker() { return *shaker; }  // of the whole field, for what hits hard

    // ---- how things look ----
    const ChipSettings& ChipLooks() const { return *chipSettings; }
    const ChipSprites& GetChipSprites(BaseChip chip) const;  // substituted ones, if an animal has changed them
    const ChipSprites& GetChipSprites(ChipType type, ChipBonusType bonus) const {
        return GetChipSprites({type, bonus});
    }

    std::vector<GoalItem> goals;                 // of this level: set before it begins
    Resource GoalResource(GoalType type) const;  // what the goal of this kind asks for; none: Nothing
    SpriteRef GetDropItemSprite() const;         // the thing that its drop items are

    // ---- strengths, in units of the field ----
    std::vector<float> shakeForces{0.06f, 0.03f};       // of chips beside a matched line, 1, 2 … cells away
    std::vector<float> waveForces{0.1f, 0.06f, 0.03f};  // around an explosion
    float waveDelay = 0.04f;                            // seconds from one ring of chips to the next

    // ---- FieldPictures ----
    void Begin(const Match3::Field& field) override;
    void CellAdded(CellActor& actor) override {
        if (cells)
            cells->CellAdded(actor);
    }
    void ChipAdded(ChipActor& actor, Point at) override;
    void ChipRemoved(ChipActor& actor) override;
    void ChipActive(ChipActor& actor) override;
    void BarrierAdded(ChipActor& actor, const Barrier& barrier) override;
    void MoveTimer(ChipActor& actor, int moves) override;
    void ColorBottle(ChipActor& actor, float level) override;
    void ChipShaking(ChipActor& actor) override;
    void ChipHinting(ChipActor& actor) override;
    void MockChipSprites(BaseChip chip, const char* key) override;
    void SetShowingGravityState(bool show) override;
    void CascadeFinished(const MatchLine& possibleMove, bool shouldOutline) override;
    void HideHint() override;
    void HideField(std::function<void()> onComplete) override;
    void Play(Animation& animation) override;
    void Stopped(Animation& animation) override;

    void Follow(const Match3GameController* rules) { game = rules; }  // who knows which chip stands where
    void End();                                                       // the level has gone: everything back to the pool

    COMPONENT(FieldView, BaseBehaviour)
    REFLECT(shakeForces, waveForces, waveDelay)
protected:
    void OnAwake() override;
    void OnLateUpdate() override;

private:
    void PlayOfChip(ChipView& chip, Animation& animation);
    void Shake(const std::vector<Point>& points, float seconds);
    void ExplosionWave(Point from, float seconds);
    template <class F> void ForEachStanding(F&& f);

    Self<FieldConstructor> constructor{this};
    Self<FieldShakeController> shaker{this};
    Reference<ChipSettings> chipSettings{this};
    CellPictures* cells = nullptr;
    EffectPictures* effects = nullptr;
    mutable HudPlaces* hudPart = nullptr;
    const Match3::Field* field = nullptr;
    const Match3GameController* game = nullptr;
    FieldGrid grid;
    std::vector<ChipView*> chips;  // all that can be seen
    std::vector<std::pair<BaseChip, ChipSprites>> mocked;
};

}
