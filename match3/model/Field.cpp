/*
 * Builds the board from a stage, then settles it tick by tick while looking only at places that
 * are awake. Taking a chip or cell for change wakes its place; FinalizeChipsStates walks the awake
 * ones, turns end states into rest or open places, reports what it saw as News and lets quiet
 * places sleep. What Colors and OpenPlaces need of a sleeping place is stored as it falls asleep,
 * so both must prefer fresh answers for awake ones. Landed chips keep their end state until
 * FinalizeChipsStatesMoves, which belongs after the matches. The rest answers questions about
 * positions.
 */
#include "match3/model/Field.h"
#include "match3/model/ChipGenerator.h"
#include "match3/model/Require.h"
#include "match3/model/SurpriseBoxes.h"

namespace Bramblewick::Match3 {

// The cells are stored once and never move; places holds pointers into them, and a swap exchanges
// only pointers. Anything that made the vector reallocate would leave these pointers dangling.
CellGrid::CellGrid(const GridField<Cell>& level, PlaceSet& awake)
    : cells(level.begin(), level.end()), places(level.Size()), awake(awake) {
    auto* cell = cells.data();
    for (auto& place : places)
        place = cell++;
}

// Both grids keep a reference to awake, which is declared before them and so already exists when
// they are built.
Field::Field(const StageSettings& stage, Engine::Random& r)
    : size(stage.field.Size), colorBottleTarget(stage.premade.colorBottleTarget), Chips(awake),
      Cells(stage.field.Cells, awake), DropSpots(stage.field.spawnsIn), SpawnsOut(stage.field.spawnsOut),
      Teleports(stage.field.teleports), DropItems(stage.premade.dropItems), SpecialChips(stage.premade.specialChips),
      Roads(stage.field.roads), GroupPoints(stage.field.Groups), WellData(stage.premade.wellSettings),
      activeBoosters(stage.boosters.activeBoosters), AffectedByWind(stage.premade.affectedByWind),
      ShowGravity(stage.showGravity), random(r) {
    auto& base = stage.field;
    auto& premade = stage.premade;
    for (auto& o : premade.obstacles)
        Obstacles.emplace_back(o.begin, o.end, o.value, o.inverse);
    for (auto& h : premade.hiddenObjects)
        HiddenObjects.push_back({h});
    ChipGenerator =
        std::make_unique<Match3::ChipGenerator>(random, base.chipTypes, int(SpawnsOut.size()), base.chipStackSettings);
    Chips.Resize(size);
    for (int x = 0; x < size.x; ++x)
        for (int y = 0; y < size.y; ++y) {
            Point p{x, y};
            // Set wakes the place, so the whole board starts awake. The first walk therefore
            // visits everything and fills the records for sleeping places, which hold nothing
            // useful yet.
            Chips.Set(p, MakeChip(base.Chips[p], base.Barriers[p]));
            Chips.Change(p).MoveTimer = premade.GetMoves(p);
            auto& cell = Cells.Change(p);
            cell.Blocker.ColorBox = base.ColorBoxes[p];
            // Needs the chip in place, because the blocker is told whether there is one.
            if (cell.HasBlocker())
                cell.Blocker.SetHasChip(Chips[p].Exists());
        }
    SurpriseBoxes = std::make_unique<SurpriseBoxHandler>(premade.surpriseBox);
    // Comes last, as it is handed the whole field and should find it filled.
    SurpriseBoxes->ApplyData(*this, random);
}
Field::~Field() = default;

ChipPtr Field::MakeChip(BaseChip kind, Barrier barrier) {
    auto chip = pool.Make(kind, barrier);
    if (chip->IsColorBottle()) {
        chip->ColorBottle = ColorBottleData{0, colorBottleTarget};
        // Never cleared again, even when the last bottle is gone.
        HasBottles = true;
    }
    return chip;
}

ColorMap Field::Colors() const {
    // Starts from the stored colours and overwrites the awake places, whose stored value may be
    // stale. Zero stands for a place that can't match.
    auto colors = colorsAsleep;
    ForEachAwake([&](Point p) {
        auto& c = Chips[p];
        colors[ColorMap::At(p)] = IsMatchAllowed(c, Cells[p]) ? std::int8_t(c.Type()) : std::int8_t(0);
    });
    return colors;
}

PlaceSet Field::OpenPlaces() const {
    auto places = openAsleep;
    // An awake place may still be listed from its last sleep, so it is taken out and has to
    // qualify again below.
    places -= awake;
    ForEachAwake([&](Point p) {
        if (CanFallTo(p))
            places.Add(p);
    });
    return places;
}

Field::News Field::FinalizeChipsStates() {
    News news;
    news.unsteady = news.timers = news.combinations = news.dismissed = news.outdated = false;
    // The same result as OpenPlaces, gathered in this walk to save a second one.
    news.openPlaces = openAsleep;
    news.openPlaces -= awake;
    unsigned states = 0;
    bool vanished = false;
    ForEachAwake([&](Point p) {
        auto& c = Chips[p];
        auto& cell = Cells[p];
        const bool blocked = cell.IsBlocked() || !c.Barrier.IsIdle();
        if (blocked) {
            news.unsteady = true;
            news.timers |= cell.LockedForWhile();
            // Three yes-or-no answers make a number from 0 to 7, hence the factor 8 for the place
            // below. A stopped cell with locked gravity and a busy barrier gives 0 + 2 + 4 = 6.
            // The unsigned product may wrap; the hash only has to differ when something begins or
            // ends.
            const unsigned what = !cell.IsStopped() + 2u * cell.GravityLocked() + 4u * !c.Barrier.IsIdle();
            news.busy = (news.busy + (unsigned(p.x * maxFieldSide + p.y) * 8 + what)) * 0x9e3779b1;
        }
        if (blocked || !c.IsQuiet()) {
            news.timers |= c.BonusState == ChipBonusState::Waiting;
            news.combinations |= c.Combo.has_value();
            news.dismissed |= c.State == ChipState::Dismiss && !c.HasMark(ChipMark::Counted);
            // Collected before the switch changes the state, so the summary at the end still knows
            // of a MoveEnd or CreateEnd that has become Stop by then.
            states |= Bit(c.State);
        }
        switch (c.State) {
            using enum ChipState;
        case Stop: break;
        // Fallen and landed chips keep their state and return early, so they stay awake for the
        // steps that follow.
        case FallEnd: news.fallen.Add(p); return;
        case FallFinishingEnd: news.landed.Add(p); return;
        case MoveEnd:
            if (c.Exists()) {
                news.landed.Add(p);
                return;
            }
            // An open place that has changed with a chip is open at once: else the board would seem to rest for a tick.
            [[fallthrough]];
        case ShuffleEnd:
        case CreateEnd:
        case MoveInRoadEnd: Chips.Change(p).State = Stop; break;
        case DismissEnd:
        case PutIntoSpawnEnd:
            // Replaces the chip by an empty one and goes on to the test below, where the place can
            // count as open in this same tick.
            SetDefaultChip(p);
            vanished = true;
            break;
        default: return;  // still under way
        }
        if (CanFallTo(p))
            news.openPlaces.Add(p);
        // Can take p out of awake while the walk over it is running, so PlaceSet::ForEach must
        // tolerate the removal of the place it is visiting.
        LetSleep(p);
    });
    bool open = vanished || news.openPlaces.Any();
    using enum ChipState;
    // True if a chip that wasn't quiet had one of the given states when the walk reached it.
    auto any = [&](auto... s) { return bool(states & (Bit(s) | ...)); };
    news.arrivals = any(FallFinishingEnd, MoveEnd, ShuffleEnd, CreateEnd, MoveInRoadEnd);
    news.settled = news.arrivals || vanished;
    news.falling = any(FallEnd);
    news.open = open || any(ShuffleEnd, CreateEnd, MoveInRoadEnd);  // a shuffled open place counts again
    news.shuffled = any(ChipState::Shuffle);
    return news;
}

void Field::LetSleep(Point p) {
    auto& c = Chips[p];
    auto& cell = Cells[p];
    // A place with anything still going on stays awake, since a sleeping one is passed by until
    // somebody changes it.
    if (!c.IsQuiet() || !cell.IsQuiet() || c.Blocked())
        return;
    awake.Remove(p);
    // Must use the same rules as Colors and OpenPlaces do for awake places, or their answers would
    // change merely because a place fell asleep.
    colorsAsleep[ColorMap::At(p)] = IsMatchAllowed(c, cell) ? std::int8_t(c.Type()) : std::int8_t(0);
    if (CanFallTo(p))
        openAsleep.Add(p);
    else
        openAsleep.Remove(p);
}

void Field::FinalizeChipsStatesMoves(const PlaceSet& landed) {
    landed.ForEach([&](Point p) {
        // The state is tested again because a match may have given the chip another one since it
        // was listed. Change wakes the place, so it can sleep after the next walk at the earliest.
        if (IsOneOf(Chips[p].State, ChipState::FallFinishingEnd, ChipState::MoveEnd))
            Chips.Change(p).State = ChipState::Stop;
    });
}

Field::News Field::FinalizeChipStateNoProcessing() {
    // Goes first, so that the walk finds these chips at rest and doesn't list them as landed.
    // Their end states are then no longer seen, and open is set by hand.
    FinalizeChipsStatesMoves(awake);
    auto news = FinalizeChipsStates();
    news.open = true;
    return news;
}

void Field::SwapChips(Point a, Point b) {
    Require(Contains(a), "Field Rect doesn't contains position {0}. Size: {1}", {a, size});
    Require(Contains(b), "Field Rect doesn't contains position {0}. Size: {1}", {b, size});
    Chips.Swap(a, b);
}

ChipType Field::GetRandomChipType() { return ChipGenerator->GetRandomChipType(); }
std::vector<ChipType> Field::ChipTypes() const { return ChipGenerator->GetAllowedChipTypes(); }

bool Field::IsApplicableBonus(const Chip& chip) {
    if (!chip.Exists() || !chip.IsBonus() || !chip.IsBonusInactive() || chip.HasBarrier())
        return false;
    // A colour bomb qualifies whatever its type; other bonuses must be colourless, swappable and
    // not matchable.
    if (chip.IsColorBomb())
        return true;
    auto b = chip.BonusType();
    return chip.Type() == ChipType::Colorless && !IsMatchable(b) && IsSwappable(b);
}

int Field::FindSpawn(Point p) const {
    // If two spawners share a position, the lower number wins.
    for (std::size_t i = 0; i < SpawnsOut.size(); ++i)
        if (SpawnsOut[i].position == p)
            return int(i);
    return -1;
}

bool Field::HasObstaclesOnWay(std::initializer_list<Point> way) const {
    if (Obstacles.empty())
        return false;
    // Tests each leg between consecutive points: A, B, C checks A to B and B to C, but not A to C.
    // A single point has no leg and gives false.
    for (auto p = way.begin(); p + 1 < way.end(); ++p)
        if (HasObstaclesOnWay(p[0], p[1]))
            return true;
    return false;
}

bool Field::IsNeighbors(Point a, Point b) const {
    Point d = a - b;
    return d.MinLength() == 0 && d.MaxLength() == 1 && Cells[a].IsFallAllowed() && Cells[b].IsFallAllowed();
}

std::vector<Point> Field::GetNeighbors(Point p) const {
    std::vector<Point> all;
    ForNeighbors(p, [&](Point n) { all.push_back(n); });
    return all;
}

std::vector<Point> Field::GetNeighborsAround(Point p) const {
    std::vector<Point> all;
    // Goes through the 3 by 3 square and drops what lies outside, so a corner such as (0, 0)
    // yields (0, 1), (1, 0) and (1, 1).
    for (int x = p.x - 1; x <= p.x + 1; ++x)
        for (int y = p.y - 1; y <= p.y + 1; ++y)
            if (Contains({x, y}) && Point{x, y} != p)
                all.push_back({x, y});
    return all;
}

std::vector<Point> Field::GetNeighborWithDistance(Point o, int distance) const {
    if (distance == 0)
        return {o};
    // The longer side reaches every edge from anywhere, and the loops clip it. With 9 rows and 7
    // columns, -1 from (2, 3) gives 8 places of the column and 6 of the row.
    if (distance < 0)
        distance = std::max(size.x, size.y);
    std::vector<Point> all;
    for (int x = std::max(0, o.x - distance); x <= std::min(size.x - 1, o.x + distance); ++x)
        if (x != o.x)
            all.push_back({x, o.y});
    for (int y = std::max(0, o.y - distance); y <= std::min(size.y - 1, o.y + distance); ++y)
        if (y != o.y)
            all.push_back({o.x, y});
    return all;
}

std::vector<Point> Field::GetRow(int x) const {
    std::vector<Point> all;
    // The first coordinate counts rows, so walking along a row varies y.
    for (int y = 0; y < size.y; ++y)
        if (!Cells[{x, y}].IsHole)
            all.push_back({x, y});
    return all;
}
std::vector<Point> Field::GetColumn(int y) const {
    std::vector<Point> all;
    for (int x = 0; x < size.x; ++x)
        if (!Cells[{x, y}].IsHole)
            all.push_back({x, y});
    return all;
}

bool Field::IsMoveGivesBonusCombination(Point from, Point to) const {
    auto &a = Chips[from], &b = Chips[to];
    if (a.HasBarrier() || b.HasBarrier())
        return false;
    // Two bonuses need CanCombine on both sides. A colour bomb is tested apart, on either side,
    // because its partner only has to allow the combo.
    bool pair = a.IsBonus() && b.IsBonus() && CanCombine(a.BonusType()) && CanCombine(b.BonusType());
    if (a.IsColorBomb() && b.IsColorBombComboAllowed())
        return true;
    return pair || (b.IsColorBomb() && a.IsColorBombComboAllowed());
}

std::uint64_t Field::Checksum() const {
    std::uint64_t sum = 1469598103934665603ull;
    // Each value is mixed into the sum so far, so the order of the walk and of the calls below is
    // part of the result. Going through 32 bits turns -1 into 4294967295 instead of filling the
    // upper half with ones.
    auto add = [&](int value) { sum = (sum ^ std::uint64_t(std::uint32_t(value))) * 1099511628211ull; };
    ForEach([&](Point, const Chip& chip, const Cell& cell) {
        add(int(chip.Type()));
        add(int(chip.BonusType()));
        add(chip.Barrier.Value());
        add(chip.MoveTimer);
        add(int(cell.Blocker.Type()));
        add(cell.Blocker.Value());
        add(cell.CrashTile.Value());
        add(cell.Container.Stage());
    });
    return sum;
}

}
