#include "engine/render/Material.h"

namespace Engine {

void Material::SetFloat(std::string_view name, float value) {
    if (name == "_MaskID")
        stencil.reference = std::uint8_t(value);
    else if (name == "_Comp")
        stencil.compare = Compare(int(value));
    else if (name == "_Pass")
        stencil.pass = StencilOperation(int(value));
    else if (name == "_ReadMask")
        stencil.readMask = std::uint8_t(value);
    else if (name == "_ColorMask")
        colors = value != 0;
    else if (name == "_Cutoff")
        cutoff = value;
    else if (name == "_Saturation")
        saturation = value;
    else if (name == "_Bright" || name == "_LightOut")
        bright = value;
    else if (name == "_OutlineWidth")
        outlineWidth = value;
    else {
        for (auto& o : others)
            if (o.first == name) {
                o.second = value;
                return;
            }
        others.emplace_back(name, value);
    }
}

float Material::GetFloat(std::string_view name) const {
    if (name == "_MaskID")
        return stencil.reference;
    if (name == "_Comp")
        return float(stencil.compare);
    if (name == "_Pass")
        return float(stencil.pass);
    if (name == "_ReadMask")
        return stencil.readMask;
    if (name == "_ColorMask")
        return colors ? 16 : 0;
    if (name == "_Cutoff")
        return cutoff;
    if (name == "_Saturation")
        return saturation;
    if (name == "_Bright" || name == "_LightOut")
        return bright;
    if (name == "_OutlineWidth")
        return outlineWidth;
    for (auto& o : others)
        if (o.first == name)
            return o.second;
    return 0;
}

void Material::SetColor(std::string_view name, Color value) {
    (name == "_OutlineColor" ? outlineColor : color) = value;
}
Color Material::GetColor(std::string_view name) const { return name == "_OutlineColor" ? outlineColor : color; }

Vec4& PropertyBlock::Set(std::string_view name) {
    for (auto& v : values)
        if (v.first == name)
            return v.second;
    return values.emplace_back(name, Vec4(0)).second;
}
const Vec4* PropertyBlock::Find(std::string_view name) const {
    for (auto& v : values)
        if (v.first == name)
            return &v.second;
    return nullptr;
}
void PropertyBlock::SetTexture(std::string_view name, SpritePtr sprite) {
    for (auto& t : textures)
        if (t.first == name) {
            t.second = std::move(sprite);
            return;
        }
    textures.emplace_back(name, std::move(sprite));
}
SpritePtr PropertyBlock::GetTexture(std::string_view name) const {
    for (auto& t : textures)
        if (t.first == name)
            return t.second;
    return {};
}
float PropertyBlock::GetFloat(std::string_view name, float otherwise) const {
    auto* v = Find(name);
    return v ? v->x : otherwise;
}
Color PropertyBlock::GetColor(std::string_view name) const {
    auto* v = Find(name);
    return v ? Color{v->x, v->y, v->z, v->w} : Color{};
}

}
