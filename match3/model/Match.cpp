#include "match3/model/Match.h"
#include "match3/model/Field.h"

namespace Bramblewick::Match3 {

bool ColorMap::HasMatch(int rows) const {
    bool found = false;
    for (int i = At(0, 0); i < At(rows, 0); ++i) {
        auto c = colors[i];
        bool right = colors[i + 1] == c, below = colors[i + width] == c;
        found |= (c != 0) &
            ((right & (colors[i + 2] == c)) | (below & (colors[i + 2 * width] == c)) |
                (right & below & (colors[i + width + 1] == c)));
    }
    return found;
}

void FindAllMatches(const Field& field, std::vector<MatchLine>& matches) {
    matches.clear();
    int rows = field.SizeX(), columns = field.SizeY();
    auto color = field.Colors();
    if (!color.HasMatch(rows))
        return;  // as most boards

    constexpr int width = ColorMap::width;
    auto at = [](int x, int y) { return ColorMap::At(x, y); };
    bool covered[ColorMap::size];
    field.ForEach([&](Point p, const Chip& chip, const Cell&) { covered[ColorMap::At(p)] = chip.HasBarrier(); });
    auto lines = [&](int outer, int inner, bool horizontal) {
        int step = horizontal ? 1 : width;
        for (int o = 0; o < outer; ++o)
            for (int i = 0; i + 2 < inner; ++i) {
                int first = horizontal ? at(o, i) : at(i, o), c = color[first];
                if (!c || color[first + step] != c || color[first + 2 * step] != c)
                    continue;
                int length = 0;
                bool free = false;
                for (int a = first; color[a] == c; a += step, ++length)
                    free |= !covered[a];
                if (free) {
                    auto& match = matches.emplace_back();
                    for (int n = 0; n < length; ++n)
                        match.Points.push_back(horizontal ? Point{o, i + n} : Point{i + n, o});
                }
                i += length - 1;
            }
    };
    lines(rows, columns, true);
    lines(columns, rows, false);

    bool taken[ColorMap::size]{};
    for (int x = 0; x + 1 < rows; ++x)
        for (int y = 0; y + 1 < columns; ++y) {
            int a = at(x, y), c = color[a], corners[] = {a, a + 1, a + width, a + width + 1};
            if (!c || color[corners[1]] != c || color[corners[2]] != c || color[corners[3]] != c)
                continue;
            if (taken[corners[0]] || taken[corners[1]] || taken[corners[2]] || taken[corners[3]])
                continue;
            if (covered[corners[0]] && covered[corners[1]] && covered[corners[2]] && covered[corners[3]])
                continue;
            for (int k : corners)
                taken[k] = true;
            auto& match = matches.emplace_back();
            match.Points = {{x, y}, {x, y + 1}, {x + 1, y}, {x + 1, y + 1}};
            match.IsSquare = true;
        }
}

}
