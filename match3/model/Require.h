#pragma once
#include "match3/model/Point.h"

namespace Bramblewick::Match3 {

// Fails with the message, {0}, {1} … replaced by the points.
[[noreturn]] void Fail(std::string_view message, std::initializer_list<Point> points = {});
// The message is measured only when it is needed: most of what moves on a board passes here.
inline void Require(bool condition, const char* message, std::initializer_list<Point> points = {}) {
    if (!condition) [[unlikely]]
        Fail(message, points);
}

}
