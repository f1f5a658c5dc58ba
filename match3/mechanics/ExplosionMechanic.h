#pragma once
#include "match3/mechanics/Level.h"

namespace Bramblewick::Match3 {

// When the front of an explosion reaches each cell: one step for each cell that it is away from the start. All end
// together.
struct ExplosionLine {
    ExplosionLine(const Duration& step, Point start, const std::vector<Point>& line);
    Delays GetDelaysFor(Point p) const;

private:
    Duration step;
    Point start;
    int length = 0;
};

// A hit on a sleeping bonus sets it off. Its pattern finds the cells, hits them one by one, and whatever bonus is met
// there goes off in turn, from inside, and later by the time that the front needs.
class ExplosionMechanic {
public:
    explicit ExplosionMechanic(Level& level);
    static bool CheckChip(const Chip& chip, const Cell& cell) {
        return chip.IsBonus() && chip.IsBonusInactive() && !cell.HasBlocker() &&
            (chip.IsAllowState() || chip.State == ChipState::Dismiss) && chip.IsBonusActivationAllowed();
    }
    void Process(const Delays& cause, Point p);
    // For the rest of the level, as abilities of animals may have it.
    void MockBonuses(const std::vector<ExplosionMechanicConfiguration::BonusEntry>& bonuses);
    void SetTargetCounts(int alone, int pair) {
        seekerTargets = alone;
        pairTargets = pair;
    }

private:
    void Explode(ExplosionPattern pattern, const Delays& cause, Point p);

    // ---- shapes: only what an explosion can reach, row by row ----
    template <class F>
    std::vector<Point> Shape(Point origin, Point from, Point to, std::initializer_list<Point> except, F&& inside) const;
    std::vector<Point> Sector(Point p, Point from, Point to, std::initializer_list<Point> except) const;
    std::vector<Point> HorizontalLine(Point p, int width, Point other = Point::Default) const;
    std::vector<Point> VerticalLine(Point p, int width, Point other = Point::Default) const;
    std::vector<Point> Square(Point p, int radius) const;
    std::vector<Point> Rhombus(Point p, int radius) const;
    void FilterPointsWithBlocker(Point origin, std::vector<Point>& points) const;
    std::vector<Point> GetSameTypeChipsPositions(std::initializer_list<ChipType> types) const;
    std::vector<Point> GetRandomChipTypePoints() const;
    std::vector<Point> ColorBombTargets(ChipType partner, Point a, Point b) const;

    // ---- the commands ----
    ProcessInfo InfoFor(Point start, Point combination = Point::Default) const;
    void StartExplosion(const Delays& delays, Point start, const std::vector<Point>& points, ProcessInfo info);
    void StartExplosionLineAndBomb(const Delays& delays, Point start, Point other);
    void StartExplosionTwoColorBombs(const Delays& delays, Point start, Point other);
    void StartExplosionColorBomb(const Delays& delays, Point start, const std::vector<Point>& points);
    void StartExplosionColorBombPair(
        const Delays& delays, Point start, ComboChip partner, const std::vector<Point>& points, bool createsBonuses);
    void Vanish(Point p, const Delays& delays, bool finishes = true);
    void CollectCoinIfWin(const Delays& delays, Point p);

    // ---- seekers ----
    std::vector<Point> FindPossibleTargets(int count, std::vector<Point> except, bool carriesBonus) const;
    Point FindTargetWithPriorities(const std::vector<Point>& except, bool carriesBonus) const;
    std::vector<Point> Candidates(SeekerPriority priority) const;
    int TargetCount(int usual, int powered, Point p) const;
    void Seekers(const Delays& delays, Point p, int count, bool carriesBonus);
    void TwoSeekers(const Delays& delays, Point p);
    void FireSeeker(const Delays& delays, Point origin, const std::vector<Point>& targets);
    void FireSeekerWithBonus(const Delays& delays, Point p, const std::vector<Point>& targets);
    void LockTarget(Point target, const Delays& delays);
    void Land(Point target, BaseChip seeker, Point origin, const ChipPtr& chip, Cell* cell);

    Level& level;
    Field& field;
    std::array<ExplosionPattern, 16> bonuses{};  // by bonus
    std::array<std::array<ExplosionPattern, 16>, 16> combinations{};
    int seekerTargets = 1, pairTargets = 3;
};

}
