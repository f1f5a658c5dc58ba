#pragma once
#include "engine/base/Math.h"
#include <string>
#include <vector>

namespace Engine {

class Assets;
class Font;

enum class TextAlign : std::uint8_t { Left, Center, Right };
ENUM(TextAlign, Left, Center, Right)
enum class TextVertical : std::uint8_t { Top, Middle, Bottom };
ENUM(TextVertical, Top, Middle, Bottom)

// Lengths are in the units of where the text stands: canvas pixels, or world units in a scene.
struct TextStyle {
    std::string font = "Fredoka_700Bold";
    float size = 48;    // of the letters' em square
    float minSize = 0;  // above 0: shrinks down to this until it fits its box
    Color color = Color{0.353f, 0.180f, 0.102f, 1};
    Color colorBelow{0, 0, 0, 0};  // clear: none; else a gradient from color (top) to this in every line
    float outline = 0;             // width around the letters
    Color outlineColor{0, 0, 0, 0};
    float lip = 0;  // letters (with outline) repeated this far below, in one piece: depth
    Color lipColor{0, 0, 0, 0};
    Vec2 shadow{0, 0};  // offset of a single copy
    Color shadowColor{0, 0, 0, 0};
    float spacing = 0;     // between letters, on top of the font's own
    float lineHeight = 1;  // times the font's own
    TextAlign align = TextAlign::Center;
    TextVertical vertical = TextVertical::Middle;
    bool wrap = true;  // at the box's width, when that is above 0
    // <color=#RRGGBB>, <size=N>, <sprite=atlas/name> are marks; <b> and <i> change nothing. Not for what anybody types.
    bool rich = false;
    REFLECT(font, size, minSize, color, colorBelow, outline, outlineColor, lip, lipColor, shadow, shadowColor, spacing,
        lineHeight, align, vertical, wrap, rich)
    bool operator==(const TextStyle&) const = default;
};

// A text for a place within marks, where none of its own letters is one: Unmarked("<b>") shows as <b>.
std::string Unmarked(std::string_view text);

// Whether its font, or the one behind it, has all these letters.
bool CanShow(Assets& assets, std::string_view text, const TextStyle& style);

// A text that has been shaped and broken into lines. Independent of the picture's size, and works without one.
class TextLayout {
public:
    // Places the text inside the box (y up). A box without size: alignment is around its corner, no wrapping.
    // Does nothing when all is as it was.
    void Arrange(Assets& assets, std::string_view text, const TextStyle& style, Rect box = {});

    Vec2 Size() const { return size; }      // of the widest line and all lines together
    Rect Bounds() const { return bounds; }  // where the lines lie
    int LineCount() const { return int(lines.size()); }
    float FontSize() const { return fontSize; }  // after shrinking
    // For input fields: where a caret before that byte stands (its foot).
    Vec2 CaretAt(std::size_t byte) const;
    const std::string& Text() const { return text; }
    const TextStyle& Style() const { return style; }

    struct Glyph {
        std::uint32_t index;  // in the font; a sprite's index in `sprites` when font is null
        Font* font;
        float x, y;  // of the letter's origin on the base line
        float size, advance;
        Color color;         // of <color>; alpha below 0: the style's
        std::uint32_t byte;  // in the text
    };
    struct Line {
        std::uint32_t first, count;
        float x, base, width, top, bottom;
        std::uint32_t byte;
    };
    const std::vector<Glyph>& Glyphs() const { return glyphs; }
    const std::vector<Line>& Lines() const { return lines; }
    const std::vector<std::string>& Sprites() const { return sprites; }

    mutable float drawnSize = 0, askedSize = 0;  // the painter's memory: in which pixel size the letters were drawn
private:
    std::string text;
    TextStyle style;
    Rect box;
    bool arranged = false;
    Vec2 size{0, 0};
    Rect bounds;
    float fontSize = 0;
    std::vector<Glyph> glyphs;
    std::vector<Line> lines;
    std::vector<std::string> sprites;
    struct Piece {
        Glyph glyph;
        bool space, newline, mayBreak;
    };  // in units of the font size
    std::vector<Piece> pieces;
    void Shape(Assets& assets);
    void Break(float scale);
};

}
