#pragma once
#include "engine/assets/Picture.h"
#include <memory>
#include <string>

namespace Engine {

// A typeface: shapes text with its kerning and ligatures, and draws letters at any size.
class Font {
public:
    Font(std::string name, std::string bytes);  // throws std::runtime_error
    ~Font();
    const std::string name;
    const int id;  // never used twice while the program runs

    // All in em: times the font size.
    float ascent = 0, descent = 0, lineHeight = 0;  // descent is below zero
    struct Shaped {
        std::uint32_t glyph, byte;
        float advance, x, y;
    };
    void Shape(std::string_view utf8, std::size_t from, std::size_t to, std::vector<Shaped>& out) const;
    bool Has(std::uint32_t character) const;

    // A letter as white with alpha; its origin on the base line is at (-left, top) from the picture's top left corner.
    // A stroke makes it that much wider on every side, in pixels.
    struct Letter {
        Picture picture;
        int left = 0, top = 0;
    };
    Letter Draw(std::uint32_t glyph, float pixels, float stroke) const;

private:
    struct Inside;
    std::unique_ptr<Inside> inside;
};

}
