#pragma once
#include "match3/model/Match3Settings.h"
#include "match3/view/cells/CellView.h"
#include "match3/view/FieldView.h"

namespace Bramblewick::Match3 {
class Match3GameDesign;
}

namespace Bramblewick::Match3::View {

class DarkCells;
class ExtraGoalSettings;
class FieldHints;
class FieldOutlineSettings;
class GravityAnimation;
class ObstacleComponent;
class TeleportBehaviour;
class TileRenderer;
class Water;

// Cells and what lies in and between them. What stands still is drawn by a few renderers for the whole field; what can
// be hit, moved or taken has a view of its own.
class FieldCells : public BaseBehaviour, public CellPictures {
public:
    Link<TileRenderer> floor{this}, tray{this};
    Link<Water> water{this};
    Link<DarkCells> darkCells{this};

    CellView* CellAt(Point p) const;  // nullptr: a hole, or a lily pad under way
    const Match3Assets& Assets() const;
    FieldHints& Hints() { return *hints; }
    void HighlightCell(Point p);  // for a booster that would help there

    // ---- CellPictures ----
    void Build(const Field& field) override;
    void CellAdded(CellActor& actor) override { actor.picture = CellAt(actor.Position); }
    void End() override;
    void Play(Animation& animation) override;
    void Explosion(float seconds) override;
    void TeleportMoves(Point entrance, Point exit) override;
    void CollectHiddenObject(Point leftTopAngle) override;
    void SetShowingGravityState(bool show) override;
    void CascadeFinished(const MatchLine& possibleMove, bool shouldOutline) override;
    void HideHint() override;
    void HideField(std::function<void()> onComplete) override;

    COMPONENT(FieldCells, BaseBehaviour, CellPictures)
    REFLECT(floor, tray, water, darkCells)
private:
    void BuildGround(const Field& field);
    void BuildWater(const Field& field);
    void BuildDropSpots(const Field& field);
    void BuildTeleports(const Field& field);
    void PlayOfCell(CellView& cell, Animation& animation);
    void Fade(float alpha);

    Parent<FieldView> view{this};
    Dependency<Match3GameDesign> design{this};
    Self<FieldHints> hints{this};
    Self<GravityAnimation> gravity{this};
    Reference<CellSettings> settings{this};
    Reference<ExtraGoalSettings> goalLooks{this};
    Reference<FieldOutlineSettings> outlineSettings{this};

    std::vector<CellView*> cells;
    std::vector<ObstacleComponent*> obstacles;
    std::vector<std::pair<Point, TeleportBehaviour*>> entrances, exits;
    std::vector<std::pair<Point, SceneObject*>> hiddenObjects;
    struct Faded {
        Ptr<Renderer> renderer;
        Engine::PropertyBlock before;
        Color color;
    };
    std::vector<Faded> faded;  // by HideField, until the next level
};

}
