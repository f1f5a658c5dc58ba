#pragma once
#include "engine/base/Math.h"
#include "framework/core/Names.h"
#include <array>
#include <vector>

// Cuts rectangles into layouts. Here y grows downwards: the top is the side at y. Nothing uses it yet.
namespace Bramblewick::Extensions {

using Pieces = std::array<Rect, 2>;  // what was cut off, and the rest

std::vector<Rect> SplitHorizontally(Rect rect, int pieces, int space = 0);
std::vector<Rect> SplitHorizontally(
    Rect rect, const std::vector<float>& weights, int space = 0);  // widths are whole numbers
std::vector<Rect> SplitVertically(Rect rect, int pieces, int space = 0);
std::vector<Rect> SplitVertically(Rect rect, const std::vector<float>& weights, int space = 0);
float CalculateWeightsUnit(float length, const std::vector<float>& weights);

Pieces CutFromLeft(Rect rect, float length, int space = 0);
Pieces CutFromTop(Rect rect, float length, int space = 0);
Pieces CutFromRight(Rect rect, float length, int space = 0);
Pieces CutFromBottom(Rect rect, float length, int space = 0);
inline Rect LeftoverCutFromLeft(Rect rect, float length, int space = 0) { return CutFromLeft(rect, length, space)[1]; }
inline Rect LeftoverCutFromRight(Rect rect, float length, int space = 0) {
    return CutFromRight(rect, length, space)[1];
}

Rect CutBorder(Rect rect, float left, float right, float top, float bottom);
inline Rect CutBorder(Rect rect, float border) { return CutBorder(rect, border, border, border, border); }
inline Rect CutBorder(Rect rect, Vec2 border) { return CutBorder(rect, border.x, border.x, border.y, border.y); }
Rect Consolidate(Rect rect, Rect other);  // the smallest one around both
inline Rect Add(Rect rect, int left, int right, int top, int bottom) {
    return CutBorder(rect, float(-left), float(-right), float(-top), float(-bottom));
}
inline Rect Add(Rect rect, int offset) { return Add(rect, offset, offset, offset, offset); }
inline Rect Remove(Rect rect, int left, int right, int top, int bottom) {
    return Add(rect, -left, -right, -top, -bottom);
}
inline Rect Remove(Rect rect, int offset) { return Add(rect, -offset); }
std::vector<Rect> Grid(Rect origin, int count, int rowItems);  // square cells, row by row

}
