#pragma once
#include "engine/base/Math.h"
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// Pixels in memory: RGBA, 8 bits each, rows from the top.
struct Picture {
    int width = 0, height = 0;
    bool premultiplied = false;
    std::vector<std::uint8_t> pixels;
    std::uint8_t* At(int x, int y) { return &pixels[(std::size_t(y) * width + x) * 4]; }
    const std::uint8_t* At(int x, int y) const { return &pixels[(std::size_t(y) * width + x) * 4]; }
    void Premultiply();
    Picture Half() const;  // both sides halved, rounded up
    Picture Resized(int newWidth, int newHeight) const;

    static Picture Decode(std::string_view bytes);  // PNG or JPEG; throws std::runtime_error
    // Width and height from the first bytes of a PNG or JPEG.
    static std::optional<std::pair<int, int>> SizeOf(std::string_view bytes);
    std::string EncodePng() const;
    void Save(const std::string& path) const;      // throws std::runtime_error
    static Picture Load(const std::string& path);  // throws std::runtime_error
};

// How two pictures differ, for tests: the share of pixels that are further apart than the tolerance (0..255) in any
// channel. Different sizes: 1.
double DifferentShare(const Picture& a, const Picture& b, int tolerance);

}
