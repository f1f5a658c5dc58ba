#pragma once
#include "match3/model/LevelSettings.h"
#include <bit>

// Small copies of what one question needs to know of a board.
namespace Bramblewick::Match3 {

// The colours that may match, in bytes, row after row with a rim of nothing: the compiler compares whole rows at once.
// The rim on the right of a row is that on the left of the next.
struct ColorMap {
    static constexpr int rim = 3, width = maxFieldSide + rim;  // wide enough for every shape of a move
    static constexpr int size = (maxFieldSide + 2 * rim) * width + rim;
    static constexpr int blockSize = 16;  // places that are compared at once
    static constexpr int At(int x, int y) { return (x + rim) * width + y + rim; }
    static constexpr int At(Point p) { return At(p.x, p.y); }
    std::int8_t colors[size]{};  // ChipType; 0: none

    std::int8_t& operator[](int place) { return colors[place]; }
    int operator[](int place) const { return colors[place]; }
    std::uint8_t FindMatches(struct MatchStarts& starts, int rows) const;  // the shapes found, whatever covers them
};

// The first places of lines of three and of squares.
struct MatchStarts {
    enum Shape : std::uint8_t { right = 1, down = 2, square = 4 };
    std::uint8_t shapes[ColorMap::size];
    bool Has(Shape shape, Point p) const { return shapes[ColorMap::At(p)] & shape; }
};

// Places of a board, a bit for each, several rows in a word. Those next to the board may be asked for, too: they are
// never in it.
class PlaceSet {
    static constexpr int rowBits = 16, rowsPerWord = 64 / rowBits;
    static_assert(maxFieldSide == rowBits);
    static constexpr int count = maxFieldSide / rowsPerWord + 2;  // with an empty one before the board and behind it
    std::uint64_t words[count]{};

    static constexpr unsigned BitOf(int x, int y) { return unsigned((x + rowsPerWord) * rowBits + y); }
    static Point PlaceOf(int word, int bit) { return {(word - 1) * rowsPerWord + bit / rowBits, bit % rowBits}; }

public:
    void Add(Point p) { words[BitOf(p.x, p.y) / 64] |= 1ull << BitOf(p.x, p.y) % 64; }
    void Remove(Point p) { words[BitOf(p.x, p.y) / 64] &= ~(1ull << BitOf(p.x, p.y) % 64); }
    bool Has(Point p) const { return Row(p.x) >> (p.y + 1) & 1; }
    bool Any() const {
        std::uint64_t any = 0;
        for (auto word : words)
            any |= word;
        return any;
    }
    PlaceSet& operator-=(const PlaceSet& o) {
        for (int i = 0; i < count; ++i)
            words[i] &= ~o.words[i];
        return *this;
    }

    // Rows from the top, each from the left. What f adds farther on has its turn, too; what it removes there has none.
    template <class F> void ForEach(F&& f) const {
        for (int i = 1; i < count - 1; ++i)
            for (auto left = words[i]; left;) {
                int bit = std::countr_zero(left);
                f(PlaceOf(i, bit));
                left = words[i] & ~1ull << bit;
            }
    }
    template <class F> bool AnyOf(F&& f) const {  // stops at the first true
        for (int i = 1; i < count - 1; ++i)
            for (auto left = words[i]; left; left &= left - 1)
                if (f(PlaceOf(i, std::countr_zero(left))))
                    return true;
        return false;
    }
    template <class F> void ForEachReverse(F&& f) const {  // from the bottom right: the order of gravity
        for (int i = count - 1; i-- > 1;)
            for (auto left = words[i]; left;) {
                int bit = 63 - std::countl_zero(left);
                f(PlaceOf(i, bit));
                left ^= 1ull << bit;
            }
    }

    // ---- whole rows: column y is bit y + 1 ----
    std::uint32_t Row(int x) const {
        return (std::uint32_t(words[BitOf(x, 0) / 64] >> BitOf(x, 0) % 64) & ((1u << rowBits) - 1)) << 1;
    }
    static std::uint32_t Column(int y) { return 1u << (y + 1); }
    static std::uint32_t FullRow(int columns) { return (2u << columns) - 2; }
    static int TakeLast(std::uint32_t& row) {  // the column farthest to the right, which is removed
        int bit = int(std::bit_width(row)) - 1;
        row ^= 1u << bit;
        return bit - 1;
    }
};

}
