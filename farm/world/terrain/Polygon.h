#pragma once
#include "engine/base/Math.h"
#include <vector>

// Shapes on a plane, counter-clockwise.
namespace Bramblewick::Farm::Polygon {

using Points = std::vector<Engine::Vec2>;

float Area(const Points& shape);                            // negative when it runs clockwise
std::vector<std::uint16_t> Triangles(const Points& shape);  // three corners each; throws when the border crosses itself
Points Clip(Points convex, Engine::Vec2 min, Engine::Vec2 max);         // what of it lies in a rectangle; none: empty
bool Crosses(const Points& shape, Engine::Vec2 min, Engine::Vec2 max);  // whether its border enters a rectangle
// For each corner the way outwards, long enough that sides moved by it stay parallel; bounded at sharp corners.
Points Outwards(const Points& shape);
Points Curve(const Points& through, bool closed);  // as few as it takes to look smooth
Points Rounded(const Points& shape, float radius);
Points Bends(const Points& way, float radius);  // open points joined by straight legs and round turns, through each one
Points Way(const Points& middle, float width);  // a band along open points
std::vector<std::uint16_t> TrianglesOfWay(const Points& way);  // short ones across the band; it may cross itself

}
