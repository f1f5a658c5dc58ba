#pragma once
#include "engine/base/Math.h"
#include <memory>
#include <string>

namespace Engine {

class World;

// A picture that sprites are cut from: an atlas, a single picture, a render target. Size is known at once; its pixels
// are decoded off the main thread and waited for only when they are first drawn.
class Texture {
public:
    std::string name;  // "board", "pictures/loading_back"
    int width = 0, height = 0;
    bool opaque = false;                         // drawn without blending
    bool whole = false;                          // clear sides of its sprites are kept, for meshes
    std::shared_ptr<struct Decoding> decoding;   // the assets' side: its pixels, until they are uploaded
    std::shared_ptr<struct TexturePlace> place;  // the renderer's side: gives back its place in video memory
    std::shared_ptr<TexturePlace> coming;        // the same while only a part of it is there
};
using TexturePtr = std::shared_ptr<Texture>;

// A rectangle of a texture. Pixels count from the top left; pivot (0..1) and borders from the bottom left.
struct Sprite {
    std::string name;  // "board/chip_red"
    TexturePtr texture;
    float x = 0, y = 0, width = 0, height = 0;
    Vec2 pivot{0.5f, 0.5f};
    Vec4 border{0, 0, 0, 0};    // left, bottom, right, top: what nine-slices keep unstretched
    float pixelsPerUnit = 100;  // size in a world scene: width / pixelsPerUnit
    bool missing = false;       // the placeholder
    Vec2 Size() const { return {width, height}; }
};
using SpritePtr = std::shared_ptr<const Sprite>;

// A sprite by name, as scenes, templates and settings write it: "atlas/sprite" or "pictures/NAME".
// Found on first use; an absent one gives the placeholder and one line in the journal.
class SpriteRef {
public:
    SpriteRef() = default;
    SpriteRef(std::string spriteName) : name(std::move(spriteName)) {}
    SpriteRef(const char* spriteName) : name(spriteName) {}
    SpriteRef(SpritePtr sprite) : name(sprite ? sprite->name : ""), found(std::move(sprite)) {}
    const std::string& Name() const { return name; }
    explicit operator bool() const { return found || !name.empty(); }
    bool operator==(const SpriteRef& o) const { return name == o.name && (!found || !o.found || found == o.found); }
    const SpritePtr& Get(const World& world) const;  // null when it names nothing, or without assets
private:
    std::string name;
    mutable SpritePtr found;
};
template <> struct Reflection<SpriteRef> {
    static void Describe(Type& type);
};

}
