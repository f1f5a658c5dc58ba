#pragma once
#include "match3/model/Point.h"

namespace Bramblewick::Match3 {

// A rectangle of elements in one row-major block, indexed by (row, column). Indexing checks no bounds: ask Contains.
template <class T> class GridField {
public:
    GridField() = default;
    explicit GridField(Point size) : size(size), elements(std::size_t(size.x) * size.y) {}
    GridField(int x, int y) : GridField(Point{x, y}) {}

    Point Size() const { return size; }
    int Height() const { return size.x; }
    int Width() const { return size.y; }
    int Length() const { return size.x * size.y; }
    bool Contains(int x, int y) const { return unsigned(x) < unsigned(size.x) && unsigned(y) < unsigned(size.y); }
    bool Contains(Point p) const { return Contains(p.x, p.y); }
    T& operator[](Point p) { return elements[std::size_t(p.x * size.y + p.y)]; }
    const T& operator[](Point p) const { return elements[std::size_t(p.x * size.y + p.y)]; }

    void Resize(Point to) {  // kept where they were; new ones are the type's default
        GridField grown(to);
        for (int x = 0; x < std::min(to.x, size.x); ++x)
            for (int y = 0; y < std::min(to.y, size.y); ++y)
                grown[{x, y}] = std::move((*this)[{x, y}]);
        *this = std::move(grown);
    }
    template <class F> void ForEach(F&& f) const {  // f(Point, element): rows from the top, each from the left
        for (int x = 0; x < size.x; ++x)
            for (int y = 0; y < size.y; ++y)
                f(Point{x, y}, (*this)[{x, y}]);
    }
    template <class F> void ForEach(F&& f) {
        for (int x = 0; x < size.x; ++x)
            for (int y = 0; y < size.y; ++y)
                f(Point{x, y}, (*this)[{x, y}]);
    }
    auto begin() { return elements.begin(); }
    auto end() { return elements.end(); }
    auto begin() const { return elements.begin(); }
    auto end() const { return elements.end(); }

private:
    Point size;
    std::vector<T> elements;
};

}
