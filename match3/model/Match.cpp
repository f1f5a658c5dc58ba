#include "match3/model/Match.h"
#include "match3/model/Field.h"

namespace Bramblewick::Match3 {

void FindAllMatches(const Field& field, std::vector<MatchLine>& matches) {
    matches.clear();
    int rows = field.SizeX(), columns = field.SizeY();
    auto color = field.Colors();
    MatchStarts starts;
    const auto found = color.FindMatches(starts, rows);
    if (!found)
        return;  // as most boards

    auto free = [&](const std::vector<Point>& points) {
        return std::any_of(points.begin(), points.end(), [&](Point p) { return !field.Chips[p].HasBarrier(); });
    };
    MatchLine match;
    match.Points.reserve(maxFieldSide);
    auto addLine = [&](Point first, Point step) {  // the length of the line
        match.Points.clear();
        for (Point p = first; color[ColorMap::At(p)] == color[ColorMap::At(first)]; p = p + step)
            match.Points.push_back(p);
        if (free(match.Points))
            matches.push_back(match);
        return int(match.Points.size());
    };
    for (int x = 0; x < rows && found & MatchStarts::right; ++x)
        for (int y = 0; y < columns; ++y)
            if (starts.Has(MatchStarts::right, {x, y}))
                y += addLine({x, y}, {0, 1}) - 1;
    for (int y = 0; y < columns && found & MatchStarts::down; ++y)
        for (int x = 0; x < rows; ++x)
            if (starts.Has(MatchStarts::down, {x, y}))
                x += addLine({x, y}, {1, 0}) - 1;

    PlaceSet taken;
    match.IsSquare = true;
    for (int x = 0; x + 1 < rows && found & MatchStarts::square; ++x)
        for (int y = 0; y + 1 < columns; ++y) {
            if (!starts.Has(MatchStarts::square, {x, y}))
                continue;
            match.Points = {{x, y}, {x, y + 1}, {x + 1, y}, {x + 1, y + 1}};
            auto isTaken = [&](Point p) { return taken.Has(p); };
            if (std::any_of(match.Points.begin(), match.Points.end(), isTaken) || !free(match.Points))
                continue;
            for (Point p : match.Points)
                taken.Add(p);
            matches.push_back(match);
        }
}

}
