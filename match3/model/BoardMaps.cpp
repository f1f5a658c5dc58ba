#include "match3/model/BoardMaps.h"

namespace Bramblewick::Match3 {

std::uint8_t ColorMap::FindMatches(MatchStarts& starts, int rows) const {
    std::uint8_t found = 0;
    // In whole blocks, which the compiler turns into single instructions.
    for (int block = At(0, 0); block < At(rows, 0); block += blockSize)
        for (int i = block; i < block + blockSize; ++i) {
            auto c = colors[i];
            auto same = [&](int place) { return std::uint8_t(colors[place] == c ? 0xff : 0); };
            std::uint8_t right = same(i + 1), below = same(i + width);
            std::uint8_t start = (right & same(i + 2) & MatchStarts::right) |
                (below & same(i + 2 * width) & MatchStarts::down) |
                (right & below & same(i + width + 1) & MatchStarts::square);
            starts.shapes[i] = c ? start : std::uint8_t(0);
            found |= starts.shapes[i];
        }
    return found;
}

}
