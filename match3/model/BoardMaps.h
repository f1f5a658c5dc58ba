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
    bool FindMatches(struct MatchStarts& starts, int rows) const;  // whether there is any, whatever covers it
};

// The first places of lines of three and of squares.
struct MatchStarts {
    enum Shape : std::uint8_t { right = 1, down = 2, square = 4 };
    std::uint8_t shapes[ColorMap::size];
    bool Has(Shape shape, Point p) const { return shapes[ColorMap::At(p)] & shape; }
};

// Places of a board, a bit for each. Those next to the board may be asked for, too: they are never in it.
class PlaceSet {
    std::uint32_t rows[maxFieldSide + 2]{};

public:
    std::uint32_t& Row(int x) { return rows[x + 1]; }  // column y is bit y + 1
    std::uint32_t Row(int x) const { return rows[x + 1]; }
    void Add(Point p) { Row(p.x) |= 2u << p.y; }
    void Remove(Point p) { Row(p.x) &= ~(2u << p.y); }
    bool Has(Point p) const { return Row(p.x) >> (p.y + 1) & 1; }
    bool Any() const {
        std::uint32_t any = 0;
        for (auto row : rows)
            any |= row;
        return any;
    }
    PlaceSet& operator-=(const PlaceSet& o) {
        for (int i = 0; i < maxFieldSide + 2; ++i)
            rows[i] &= ~o.rows[i];
        return *this;
    }
    template <class F> void ForEach(F&& f) const {  // rows from the top, each from the left
        for (int x = 0; x < maxFieldSide; ++x)
            for (auto left = Row(x); left; left &= left - 1)
                f(Point{x, std::countr_zero(left) - 1});
    }
    template <class F> void ForEachReverse(F&& f) const {  // from the bottom right: the order of gravity
        for (int x = maxFieldSide; x-- > 0;)
            for (auto left = Row(x); left;)
                f(Point{x, TakeLast(left)});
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
