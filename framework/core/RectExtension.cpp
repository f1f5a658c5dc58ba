#include "framework/core/RectExtension.h"
#include <cmath>

namespace Bramblewick::Extensions {

float CalculateWeightsUnit(float length, const std::vector<float>& weights) {
    float sum = 0;
    for (float w : weights)
        sum += w;
    return length / sum;
}

std::vector<Rect> SplitHorizontally(Rect rect, int pieces, int space) {
    return SplitHorizontally(rect, std::vector<float>(std::size_t(std::max(0, pieces)), 1), space);
}
std::vector<Rect> SplitVertically(Rect rect, int pieces, int space) {
    return SplitVertically(rect, std::vector<float>(std::size_t(std::max(0, pieces)), 1), space);
}

std::vector<Rect> SplitHorizontally(Rect rect, const std::vector<float>& weights, int space) {
    std::vector<Rect> parts;
    float unit = CalculateWeightsUnit(rect.width, weights), offset = 0;
    for (float w : weights) {
        float width = std::trunc(unit * w);
        parts.push_back({rect.x + offset, rect.y, width - float(space), rect.height});
        offset += width;
    }
    if (!parts.empty())
        parts.back().width += float(space);
    return parts;
}

std::vector<Rect> SplitVertically(Rect rect, const std::vector<float>& weights, int space) {
    std::vector<Rect> parts;
    float unit = CalculateWeightsUnit(rect.height, weights), offset = 0;
    for (float w : weights) {
        parts.push_back({rect.x, rect.y + offset, rect.width, unit * w - float(space)});
        offset += unit * w;
    }
    if (!parts.empty())
        parts.back().height += float(space);
    return parts;
}

Pieces CutFromLeft(Rect r, float length, int space) {
    return {Rect{r.x, r.y, length, r.height},
        Rect{r.x + length + float(space), r.y, r.width - length - float(space), r.height}};
}
Pieces CutFromTop(Rect r, float length, int space) {
    return {Rect{r.x, r.y, r.width, length},
        Rect{r.x, r.y + length + float(space), r.width, r.height - length - float(space)}};
}
Pieces CutFromRight(Rect r, float length, int space) {
    return {
        Rect{r.x + r.width - length, r.y, length, r.height}, Rect{r.x, r.y, r.width - length - float(space), r.height}};
}
Pieces CutFromBottom(Rect r, float length, int space) {
    return {
        Rect{r.x, r.y + r.height - length, r.width, length}, Rect{r.x, r.y, r.width, r.height - length - float(space)}};
}

Rect CutBorder(Rect r, float left, float right, float top, float bottom) {
    return {r.x + left, r.y + top, r.width - left - right, r.height - top - bottom};
}

Rect Consolidate(Rect a, Rect b) {
    float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.x + a.width, b.x + b.width) - x, std::max(a.y + a.height, b.y + b.height) - y};
}

std::vector<Rect> Grid(Rect origin, int count, int rowItems) {
    std::vector<Rect> cells;
    float side = origin.width / float(rowItems);
    for (int i = 0; i < count; ++i)
        cells.push_back({origin.x + side * float(i % rowItems), origin.y + side * float(i / rowItems), side, side});
    return cells;
}

}
