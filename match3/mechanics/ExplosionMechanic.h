#pragma once
#include "match3/mechanics/ColorBombExplosions.h"
#include "match3/mechanics/ExplosionShapes.h"
#include "match3/mechanics/SeekerExplosions.h"

namespace Bramblewick::Match3 {

// A hit on a sleeping bonus sets it off. Its pattern finds the cells, hits them one by one, and whatever bonus is met
// there goes off in turn, from inside, and later by the time that the front needs.
class ExplosionMechanic : Explosion {
public:
    explicit ExplosionMechanic(Level& level);
    static bool CheckChip(const Chip& chip, const Cell& cell) {
        return chip.IsBonus() && chip.IsBonusInactive() && !cell.HasBlocker() &&
            (chip.IsAllowState() || chip.State == ChipState::Dismiss) && chip.IsBonusActivationAllowed();
    }
    void Process(const Delays& cause, Point p);
    // For the rest of the level, as abilities of animals may have it.
    void MockBonuses(const std::vector<ExplosionMechanicConfiguration::BonusEntry>& bonuses);
    void SetTargetCounts(int alone, int pair) { seekers.SetTargetCounts(alone, pair); }

private:
    void Explode(ExplosionPattern pattern, const Delays& cause, Point p);
    void StartExplosion(const Delays& delays, Point start, const std::vector<Point>& points, ProcessInfo info);
    void StartExplosionLineAndBomb(const Delays& delays, Point start, Point other);

    ExplosionShapes shapes;
    ColorBombExplosions colorBombs;
    SeekerExplosions seekers;
    std::array<ExplosionPattern, 16> bonuses{};  // by bonus
    std::array<std::array<ExplosionPattern, 16>, 16> combinations{};
};

}
