#include "match3/mechanics/ShuffleMechanic.h"
#include "match3/mechanics/FieldModifications.h"

namespace Bramblewick::Match3 {

static bool IsShufflable(const Chip& c) {
    return c.Exists() && !c.IsDropItem() && !c.IsMovingBox() && !c.IsMovesChip() && !c.IsBonus() && !c.HasBarrier();
}

ShuffleResult ShuffleMechanic::DoProcess() {
    std::vector<Point> points;
    field.ForEach([&](Point p, const Chip& c, const Cell&) {
        if (field.IsActivePoint(p) && IsShufflable(c))
            points.push_back(p);
    });
    if (points.empty()) {
        level.Warn("SHUFFLE MECHANIC: There are no chips to shuffle");
        return ShuffleResult::NoChips;
    }
    std::vector<MatchLine> matches;
    for (int tries = 0; tries < 100; ++tries) {
        // Pairs exchange their places; who finds his partner taken stays.
        auto order = points;
        for (std::size_t i = order.size(); i > 1; --i)
            std::swap(order[i - 1], order[std::size_t(level.random.Range(0, int(i)))]);
        GridField<char> taken(field.Size());
        std::vector<ChipMove> moves;
        for (std::size_t i = 0; i < points.size(); ++i) {
            Point p = points[i], q = order[i];
            if (taken[p])
                continue;
            if (taken[q])
                q = p;
            moves.push_back({p, q});
            taken[p] = taken[q] = true;
        }
        for (auto& m : moves)
            field.SwapChips(m.startPos, m.endPos);
        FindAllMatches(field, matches);
        bool good = matches.empty() && calculator.HasPossibleSwaps(field);
        for (auto& m : moves)
            field.SwapChips(m.startPos, m.endPos);  // only to look
        if (!good)
            continue;
        level.input.DropSelection();
        for (auto& m : moves)
            level.Modify(FieldModifications::Shuffle{m.startPos, m.endPos});
        return ShuffleResult::Success;
    }
    level.Warn("SHUFFLE MECHANIC: Could not shuffle field");
    return ShuffleResult::NoMoves;
}

}
