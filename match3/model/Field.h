#pragma once
#include "engine/base/Random.h"
#include "match3/model/BoardMaps.h"

namespace Bramblewick::Match3 {

// The chips and cells of a board. Whoever wants to change one takes it by Change, Hold or At: that wakes its place, and
// the next tick looks there (see Field::ForEachAwake). What a callback holds is awake as long as it is busy; to change
// it when it may rest, take it anew.

// Cells have an identity, because roads carry them about and callbacks finish what they began on them.
class CellGrid {
public:
    CellGrid(const GridField<Cell>& level, PlaceSet& awake);
    CellGrid(const CellGrid&) = delete;
    const Cell& operator[](Point p) const { return *places[p]; }
    Cell& Change(Point p) { return *Place(p); }
    Cell* At(Point p) { return Place(p); }  // stays the same cell when it is moved
    void Swap(Point a, Point b) { std::swap(Place(a), Place(b)); }
    Cell* const* Places() const { return &*places.begin(); }  // row after row

private:
    Cell*& Place(Point p) {
        awake.Add(p);
        return places[p];
    }
    std::vector<Cell> cells;
    GridField<Cell*> places;
    PlaceSet& awake;
};

class ChipGrid {
public:
    explicit ChipGrid(PlaceSet& awake) : awake(awake) {}
    ChipGrid(const ChipGrid&) = delete;
    const Chip& operator[](Point p) const { return *chips[p]; }
    Chip& Change(Point p) { return *Place(p); }
    ChipPtr Hold(Point p) { return Place(p); }  // for callbacks: the chip, wherever it goes
    void Set(Point p, ChipPtr chip) { Place(p) = std::move(chip); }
    void Swap(Point a, Point b) { std::swap(Place(a), Place(b)); }
    void Resize(Point size) { chips.Resize(size); }
    const ChipPtr* Places() const { return &*chips.begin(); }  // row after row

private:
    ChipPtr& Place(Point p) {
        awake.Add(p);
        return chips[p];
    }
    GridField<ChipPtr> chips;
    PlaceSet& awake;
};

class ChipGenerator;
class SurpriseBoxHandler;

// The board of a running level. It decides nothing: it answers questions about positions, walks the board, and settles
// the states of chips. Questions about a Point outside are answered with no, unless they say otherwise.
class Field {
    ChipPool pool;  // first: it outlives the chips
    Point size;
    int colorBottleTarget;
    PlaceSet awake;       // see ForEachAwake
    PlaceSet openAsleep;  // OpenPlaces and Colors, as far as places are asleep
    ColorMap colorsAsleep;
    void LetSleep(Point p);  // if it is at rest

    // The way of most of the rules' time, hence without an index.
    template <class F> bool Walk(F&& f) const {
        auto* chip = Chips.Places();
        auto* cell = Cells.Places();
        const Point end = size;
        for (int x = 0; x < end.x; ++x)
            for (int y = 0; y < end.y; ++y, ++chip, ++cell)
                if (f(Point{x, y}, **chip, **cell))
                    return true;
        return false;
    }

public:
    Field(const StageSettings& stage, Engine::Random& random);
    ~Field();
    Field(const Field&) = delete;

    ChipGrid Chips;  // an empty position holds a chip of type None
    CellGrid Cells;
    std::unique_ptr<Match3::ChipGenerator> ChipGenerator;
    std::unique_ptr<SurpriseBoxHandler> SurpriseBoxes;
    std::vector<DropSpot> DropSpots;  // where chips leave
    std::vector<Spawn> SpawnsOut;     // where chips enter; the index is the spawner's number
    std::vector<Teleport> Teleports;
    std::vector<ScriptedChip> DropItems, SpecialChips;  // still to enter
    std::vector<HiddenObject> HiddenObjects;
    std::vector<Road> Roads;
    std::vector<Obstacle> Obstacles;
    GridField<int> GroupPoints;
    SurpriseWellData WellData;
    std::vector<BoosterType> activeBoosters;
    bool AffectedByWind = false, ShowGravity = false;
    bool HasBottles = false;  // or has had some
    Engine::Random& random;

    Point Size() const { return size; }
    int SizeX() const { return size.x; }  // rows
    int SizeY() const { return size.y; }  // columns

    // ---- walks: f(Point, const Chip&, const Cell&) ----
    template <class F> void ForEach(F&& f) const {  // rows from the top, each from the left
        Walk([&](Point p, const Chip& c, const Cell& cell) {
            f(p, c, cell);
            return false;
        });
    }
    template <class F> void ChangeEach(F&& f) {  // f(Point, Chip&, Cell&)
        for (int x = 0; x < size.x; ++x)
            for (int y = 0; y < size.y; ++y)
                f(Point{x, y}, Chips.Change({x, y}), Cells.Change({x, y}));
    }
    template <class F> void ChangeEachReverse(F&& f) {  // from the bottom right: the order of gravity
        for (int x = size.x; x-- > 0;)
            for (int y = size.y; y-- > 0;)
                f(Point{x, y}, Chips.Change({x, y}), Cells.Change({x, y}));
    }
    template <class F> bool Any(F&& f) const {  // stops at the first true
        return Walk([&](Point p, const Chip& c, const Cell& cell) { return f(p, c, cell); });
    }

    // ---- walks over what is awake ----
    // Most places rest most of the time, and ticks pass them by. A place is awake while something goes on there, and
    // from when its chip or cell was taken to be changed until a tick has found both at rest.
    template <class F> void ForEachAwake(F&& f) const { awake.ForEach(f); }  // f(Point); in the order of ForEach
    template <class F> bool AnyAwake(F&& f) const {  // f(const Chip&, const Cell&); stops at the first true
        return awake.AnyOf([&](Point p) { return f(Chips[p], Cells[p]); });
    }

    // ---- end states settle ----
    // What one walk over the board has seen, so that a tick looks only for what there may be.
    struct News {
        bool arrivals = true;      // a chip has come: it may match
        bool settled = true;       // a chip's end state has given way to rest or to an open place, or will
        bool falling = true;       // it has fallen by a cell, and may go on
        bool dismissed = true;     // a chip is going that hasn't been counted
        bool open = true;          // a chip could fall somewhere
        bool unsteady = true;      // a cell or barrier is busy or locked
        unsigned busy = 0;         // which of them, as a hash: it changes when one begins or ends
        bool timers = true;        // a bonus is about to go off, or a cell locked for a while
        bool combinations = true;  // a pair is about to go off
        bool shuffled = true;      // chips change places all over the board

        PlaceSet openPlaces, fallen;
        PlaceSet landed;       // by falling or a swap: these chips rest after the matches
        bool outdated = true;  // places have opened or closed since
    };
    News FinalizeChipsStates();  // shuffled, created and carried chips rest; dismissed ones go
    // Landed and swapped chips rest: after the matches, which need to know them.
    void FinalizeChipsStatesMoves(const PlaceSet& landed);
    News FinalizeChipStateNoProcessing();  // all of these, while the level is paused

    // ---- chips ----
    ChipPtr MakeChip(BaseChip kind, Barrier barrier = {});
    void SetChip(Point p, BaseChip kind) { Chips.Set(p, MakeChip(kind)); }
    void SetDefaultChip(Point p) { Chips.Set(p, pool.Make()); }
    void SwapChips(Point a, Point b);  // throws for a point outside
    ChipType GetRandomChipType();
    std::vector<ChipType> ChipTypes() const;

    // ---- one position ----
    bool Contains(Point p) const { return unsigned(p.x) < unsigned(size.x) && unsigned(p.y) < unsigned(size.y); }
    bool HasCell(Point p) const { return Contains(p) && !Cells[p].IsHole; }
    bool IsChipOfType(Point p, ChipType t) const { return Contains(p) && Chips[p].Type() == t; }
    bool IsNullChip(Point p) const { return IsChipOfType(p, ChipType::None); }
    bool IsSwapAllowed(Point p) const { return Contains(p) && Chips[p].IsSwapAllowed() && Cells[p].IsSwapAllowed(); }
    bool IsActivePoint(Point p) const {
        return Contains(p) && Chips[p].IsAllowState() && Chips[p].IsBonusInactive() && Cells[p].IsFallAllowed();
    }
    bool CanFallTo(Point p) const {
        return Contains(p) && !Chips[p].Exists() && Chips[p].IsStop() && Cells[p].IsFallAllowed();
    }
    bool IsRemovableByExplosion(Point p) const {
        return Contains(p) && Cells[p].IsRemovableByExplosion() && Chips[p].Exists() && Chips[p].IsAllowState() &&
            Chips[p].IsRemovableByExplosion();
    }
    static bool IsMatchAllowed(const Chip& chip, const Cell& cell) {
        return chip.IsMatchAllowed() && !chip.Blocked() && cell.IsMatchAllowed();
    }
    bool IsMatchAllowed(Point p) const { return Contains(p) && IsMatchAllowed(Chips[p], Cells[p]); }
    bool AllowApplyBooster(Point p) const {
        return HasCell(p) && Chips[p].Exists() && Chips[p].IsBoosterActivateAllowed();
    }
    static bool IsApplicableBonus(const Chip& chip);  // goes off when it is moved or tapped
    bool IsApplicableBonus(Point p) const { return Contains(p) && IsApplicableBonus(Chips[p]); }
    bool HasBlockerAt(Point p) const { return Contains(p) && Cells[p].HasBlocker(); }
    bool HasBarrelAt(Point p) const { return Contains(p) && Cells[p].HasContainer(); }
    bool HasTileAt(Point p) const { return Contains(p) && Cells[p].HasTile(); }
    bool HasTeleport(Point p) const {
        for (auto& t : Teleports)
            if (t.Entrance() == p)
                return true;
        return false;
    }
    bool HasRoad(Point p) const {
        for (auto& r : Roads)
            if (r.ContainsPoint(p))
                return true;
        return false;
    }
    bool HasDropSpot(Point p, Direction d) const {
        for (auto& s : DropSpots)
            if (s.position == p && s.direction == d)
                return true;
        return false;
    }
    int FindSpawn(Point p) const;  // the spawner's number; -1
    bool IsFirstPointBySpawn(Point p) const {
        for (auto& s : SpawnsOut)
            if (s.position.NextPoint(s.direction) == p)
                return true;
        return false;
    }
    bool HasHiddenObjectAt(Point p) const {
        for (auto& h : HiddenObjects)
            if (!h.Collected && h.settings.Contains(p))
                return true;
        return false;
    }
    bool HasActiveBooster(BoosterType t) const {
        return std::find(activeBoosters.begin(), activeBoosters.end(), t) != activeBoosters.end();
    }

    // ---- walls ----
    bool HasObstacles(Point p) const {
        for (auto& o : Obstacles)
            if (o.IsSolid() && o.HasPoint(p))
                return true;
        return false;
    }
    bool HasObstaclesOnWay(Point from, Point to) const {
        for (auto& o : Obstacles)
            if (o.IsSolid() && o.IsBetweenPoints(from, to))
                return true;
        return false;
    }
    bool HasObstaclesOnWay(std::initializer_list<Point> way) const;

    // ---- neighbours and lines; holes are included unless said otherwise ----
    bool IsNeighbors(Point a, Point b) const;                     // orthogonal, and both let chips fall; inside only
    template <class F> void ForNeighbors(Point p, F&& f) const {  // up, left, down, right, as far as they are inside
        for (Point d : {Point{-1, 0}, Point{0, -1}, Point{1, 0}, Point{0, 1}})
            if (Contains(p + d))
                f(p + d);
    }
    std::vector<Point> GetNeighbors(Point p) const;
    std::vector<Point> GetNeighborsAround(Point p) const;  // the eight
    std::vector<Point> GetNeighborWithDistance(
        Point origin, int distance) const;          // column, then row; -1: all of them; 0: the origin
    std::vector<Point> GetRow(int index) const;     // without holes
    std::vector<Point> GetColumn(int index) const;  // without holes

    // ---- the whole board ----
    ColorMap Colors() const;
    PlaceSet OpenPlaces() const;  // that a chip may fall to
    bool NoActivatedBonuses() const {
        return !AnyAwake([](const Chip& c, const Cell&) { return !c.IsBonusInactive(); });
    }

    // ---- moves; inside only ----
    bool IsMoveActivatesBonus(Point from, Point to) const {
        return IsApplicableBonus(Chips[from]) != IsApplicableBonus(Chips[to]);
    }
    bool IsMoveGivesBonusCombination(Point from, Point to) const;

    std::uint64_t Checksum() const;  // of all that lies on the board
};

}
