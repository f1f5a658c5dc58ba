#pragma once
#include "engine/assets/Sprite.h"

namespace Engine {

enum class BlendMode : std::uint8_t {
    Normal,
    Additive,
    Multiply,
    Erase
};  // normal and additive share a draw call; erasing leaves it clear
ENUM(BlendMode, Normal, Additive, Multiply, Erase)

// The numbers are those that materials are given by SetFloat.
enum class Compare : std::uint8_t { Disabled, Never, Less, Equal, LessEqual, Greater, NotEqual, GreaterEqual, Always };
ENUM(Compare, Disabled, Never, Less, Equal, LessEqual, Greater, NotEqual, GreaterEqual, Always)
enum class StencilOperation : std::uint8_t { Keep, Zero, Replace, Increment, Decrement, Invert };
ENUM(StencilOperation, Keep, Zero, Replace, Increment, Decrement, Invert)

struct Stencil {
    Compare compare = Compare::Disabled;  // disabled: always passes
    StencilOperation pass = StencilOperation::Keep;
    std::uint8_t reference = 0, readMask = 255;
    REFLECT(compare, pass, reference, readMask)
    bool operator==(const Stencil&) const = default;
};

// How something is drawn. Two materials that say the same share a draw call.
struct Material {
    std::string shader = "Sprites/Default";  // "SpriteMask/Mask" leaves out what is clearer than the cut-off
    BlendMode blend = BlendMode::Normal;
    Stencil stencil;
    bool colors = true;                          // off: only the stencil is written
    bool depthTest = false, depthWrite = false;  // meshes in a perspective scene
    float cutoff = 0;                            // above 0: pixels with less alpha are left out
    Color color;                                 // multiplied into every renderer's own
    float saturation = 1;                        // 0: grey
    float bright = 0;                            // towards white, 0..1
    float outlineWidth = 0;                      // in the units of what is drawn
    Color outlineColor;
    Vec2 scroll{0, 0};  // moves the picture inside its own rectangle, in its sizes a second
    REFLECT(shader, blend, stencil, colors, depthTest, depthWrite, cutoff, color, saturation, bright, outlineWidth,
        outlineColor, scroll)

    // By the names that scenes' data use: _MaskID _Comp _Pass _ColorMask _ReadMask _Cutoff _Saturation _Bright
    // _LightOut _OutlineWidth; others are kept and can be read back.
    void SetFloat(std::string_view name, float value);
    float GetFloat(std::string_view name) const;
    void SetColor(std::string_view name, Color value);  // _Color, _OutlineColor
    Color GetColor(std::string_view name) const;
    std::vector<std::pair<std::string, float>> others;
};
using MaterialPtr = std::shared_ptr<Material>;

// Values of one renderer that leave its material alone. Those that are drawn:
//   _Color (in place of the renderer's own; particles and trails take _TintColor first)     _MainTex
//   _Bright (towards white, 0..1)     _HighlightFactor (a shine: half as far)     _Fill (0..1, from below)
//   _Saturation (0: grey)     _OutlineWidth  _OutlineColor
class PropertyBlock {
public:
    void SetFloat(std::string_view name, float value) { Set(name) = Vec4(value, 0, 0, 0); }
    void SetColor(std::string_view name, Color c) { Set(name) = Vec4(c.r, c.g, c.b, c.a); }
    void SetTexture(std::string_view name, SpritePtr sprite);
    float GetFloat(std::string_view name, float otherwise = 0) const;
    Color GetColor(std::string_view name) const;  // white when not set
    SpritePtr GetTexture(std::string_view name) const;
    bool Has(std::string_view name) const { return Find(name); }
    bool IsEmpty() const { return values.empty() && textures.empty(); }
    void Clear() {
        values.clear();
        textures.clear();
    }

private:
    Vec4& Set(std::string_view name);
    const Vec4* Find(std::string_view name) const;
    std::vector<std::pair<std::string, Vec4>> values;
    std::vector<std::pair<std::string, SpritePtr>> textures;
};

}
