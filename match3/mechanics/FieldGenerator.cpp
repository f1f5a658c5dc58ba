/*
 * Fills the field at the start of a level so that it holds no finished match but at least one
 * possible swap. Each attempt puts the authored chips back, colours goals and groups, draws the
 * random chips and then tries to exchange matches away. If matches remain or no swap is possible,
 * the next attempt starts afresh; when the attempts run out, the last field stays as it is and a
 * warning is given.
 */
#include "match3/mechanics/FieldGenerator.h"
#include "match3/model/Require.h"
#include <numeric>

namespace Bramblewick::Match3 {

void FieldGenerator::Process() {
    // What the level itself has placed: drawn chips are made anew in each attempt, and only they may be exchanged.
    std::vector<BaseChip> authored;
    int matchable = 0;
    field.ChangeEach([&](Point, Chip& c, Cell& cell) {
        authored.push_back(c.Base());
        // Counts chips that could take part in a swap and a match. With none of them no attempt
        // could succeed, so the field is generated once and left.
        matchable += (c.IsMatchAllowed() || c.Type() == ChipType::Random) && c.IsSwapAllowed() && cell.IsSwapAllowed();
    });
    std::vector<MatchLine> matches;
    for (int attempt = 1; attempt <= level.settings.FGIterations; ++attempt) {
        Generate(authored);
        if (!matchable)
            return;
        FindAllMatches(field, matches);
        for (int pass = 0; !matches.empty() && pass < level.settings.FGMatchResolveIterations; ++pass) {
            // An exchange may form a new match elsewhere, hence the new search after each pass.
            FixMatches(authored, matches);
            FindAllMatches(field, matches);
        }
        if (matches.empty() && calculator.HasPossibleSwaps(field))
            return level.Warn("Finished with " + std::to_string(attempt) + " iterations");
    }
    level.Warn(
        "FIELD GENERATION: Field hasn't generated with " + std::to_string(level.settings.FGIterations) + " iterations");
}

void FieldGenerator::Generate(const std::vector<BaseChip>& authored) {
    auto next = authored.begin();
    auto goal = level.state.GetGoalChipType();
    field.ChangeEach([&](Point, Chip& c, Cell& cell) {
        // Relies on this walk visiting the cells in the order in which Process stored them.
        c.SetKind(*next++);
        if (c.Type() == ChipType::ChipGoalPlace && cell.IsFieldish())
            c.SetType(goal);
    });
    // Groups come before the random chips, so their tally sees authored colours and earlier
    // groups, not colours still to be drawn.
    FillGroups();
    field.ChangeEachReverse([&](Point, Chip& c, Cell& cell) {
        if (c.Type() == ChipType::Random && cell.IsFieldish())
            c.SetType(field.GetRandomChipType());
    });
}

// Each group gets a colour of its own, the one that is rarest around it.
void FieldGenerator::FillGroups() {
    int groups = 0;
    for (int id : field.GroupPoints)
        groups = std::max(groups, id);
    if (!groups)
        return;
    auto colors = field.ChipTypes();
    // Shuffled because the first colour wins a tie below; otherwise equal tallies would favour the
    // same colours each time.
    for (std::size_t i = colors.size(); i > 1; --i)
        std::swap(colors[i - 1], colors[std::size_t(level.random.Range(0, int(i)))]);
    for (int id = 1; id <= groups; ++id) {
        std::vector<Point> group;
        field.GroupPoints.ForEach([&](Point p, int g) {
            if (g == id)
                group.push_back(p);
        });
        if (group.empty())
            continue;
        Require(!colors.empty(), "There are more chip groups than chip types");
        std::vector<int> tally(colors.size());
        bool bonus = false;
        for (Point p : group) {
            bonus |= field.Chips[p].IsBonus();
            // A neighbour that touches two chips of the group counts twice. Colours already given
            // to other groups are no longer in the list and are not counted.
            field.ForNeighbors(p, [&](Point n) {
                auto color = std::find(colors.begin(), colors.end(), field.Chips[n].Type());
                if (color != colors.end())
                    ++tally[std::size_t(color - colors.begin())];
            });
        }
        int best = -1;
        // The strict comparison keeps the first of equals: tallies 2, 0, 0 give index 1. A group
        // with a bonus may take simple colours only.
        for (int i = 0; i < int(colors.size()); ++i)
            if ((!bonus || IsSimpleChip(colors[std::size_t(i)])) &&
                (best < 0 || tally[std::size_t(i)] < tally[std::size_t(best)]))
                best = i;
        Require(best >= 0, "The chip group at {0} has a bonus, but no plain colour is left for it", {group[0]});
        for (Point p : group)
            field.Chips.Change(p).SetType(colors[std::size_t(best)]);
        colors.erase(colors.begin() + best);
    }
}

// Breaks each match by exchanging one of its chips with a neighbour that another move may bring back.
void FieldGenerator::FixMatches(const std::vector<BaseChip>& authored, const std::vector<MatchLine>& matches) {
    // Only chips drawn at random and outside any group may move, so the authored layout survives.
    // The index is row by row: with SizeY 9, point (2, 3) is 21.
    auto drawn = [&](Point p) {
        return field.Contains(p) && field.GroupPoints[p] == 0 && !field.Chips[p].HasBarrier() &&
            authored[std::size_t(p.x * field.SizeY() + p.y)] == BaseChip{ChipType::Random, ChipBonusType::None};
    };
    for (auto& m : matches) {
        // An exchange for an earlier match may have broken this one already; its points then
        // differ in type and it is skipped.
        auto type = field.Chips[m.Points[0]].Type();
        if (std::any_of(m.Points.begin(), m.Points.end(), [&](Point p) { return field.Chips[p].Type() != type; }))
            continue;
        bool fixed = false;
        for (auto pattern : {PatternType::Three, PatternType::Four, PatternType::Five}) {
            for (auto& shape : ShapesOf(pattern)) {
                if (fixed || shape.count + 1 != int(m.Points.size()))
                    continue;
                // The chip of the match that this move would have brought stands behind those of the shape that come
                // before it.
                int before = 0;
                for (int i = 0; i < shape.count; ++i)
                    before += shape.others[i] < shape.target;
                // If one chip of the shape sorts before the target, p is the second point of the
                // match. q is where that chip would have stood before the move, so exchanging the
                // two leaves a possible swap behind.
                Point p = m.Points[std::size_t(before)], q = p + shape.target.Inverted();
                // Two chips of the same type would leave the match as it was. If no shape fits,
                // the match stays for a later pass or attempt.
                if (!drawn(p) || !drawn(q) || field.Chips[p].Type() == field.Chips[q].Type())
                    continue;
                auto &a = field.Cells[p], &b = field.Cells[q];
                if (field.HasObstaclesOnWay(p, q) || !a.IsFallAllowed() || !b.IsFallAllowed())
                    continue;
                field.SwapChips(p, q);
                fixed = true;
            }
        }
    }
}

}
