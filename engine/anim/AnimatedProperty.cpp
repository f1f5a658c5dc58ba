/*
 * Turns the names in clips, such as position.x or a component's member, into one value that can be
 * read and written as a float or a text. Find first tries the scene object's own properties, then
 * the members of its components, where Take descends through nested types to a single field and
 * keeps its type and raw address. Read and Write then switch on the kind settled there, so a name
 * is parsed only once. Texts go through ReadText and WriteText instead.
 */
#include "engine/anim/AnimatedProperty.h"
#include <cctype>
#include <cmath>

namespace Engine {

// A letter gives its place in xyzw, so y is 1 and w is 3; an empty or longer name gives -1.
// Callers check the upper bound themselves.
static int AxisOf(std::string_view name) {
    auto at = name.size() == 1 ? std::string_view("xyzw").find(name[0]) : name.npos;
    return at == name.npos ? -1 : int(at);
}

AnimatedProperty AnimatedProperty::Find(SceneObject& root, const std::string& path, const std::string& name) {
    AnimatedProperty p;
    auto* found = path.empty() ? &root : root.FindChild(path);
    if (!found)
        throw std::runtime_error("there is no object " + path + " below " + root.FullPath());
    p.object = found;
    auto dot = name.find('.');
    std::string_view first = std::string_view(name).substr(0, dot),
                     rest = dot == name.npos ? std::string_view() : std::string_view(name).substr(dot + 1);

    p.axis = AxisOf(rest);
    if (name == "active")
        return p.kind = Active, p;
    if (name == "scale")
        return p.kind = WholeScale, p;
    if (p.axis >= 0 && p.axis < 3)
        for (auto [word, kind] : {std::pair{"position", Position}, {"angles", Angles}, {"scale", Scale}})
            if (first == word)
                return p.kind = kind, p;
    if (p.axis >= 0 && p.axis < 2 && found->rect())
        for (auto [word, kind] : {std::pair{"anchored", Anchored}, {"size", Size}})
            if (first == word)
                return p.kind = kind, p;

    // A capital first letter means that the component's type is named: Light.color.r looks only at
    // components of type Light, for the member color, and leaves r to Take. With a lower-case name
    // the first component that has the member wins.
    bool named = std::isupper((unsigned char)name[0]);
    for (auto& part : found->components()) {
        if (named && part->GetType().name != first)
            continue;
        auto path = named ? rest : std::string_view(name);
        // Here and in Take, end + 1 is capped at the length, since substr throws when it starts
        // beyond the end.
        auto end = std::min(path.find('.'), path.size());
        if (auto* member = part->GetType().Find(path.substr(0, end))) {
            // data will point into this component, so Read and Write test it before they use that
            // address.
            p.component = part.get();
            p.Take(member->type(), reinterpret_cast<char*>(part.get()) + member->offset,
                path.substr(std::min(end + 1, path.size())));
            return p;
        }
    }
    throw std::runtime_error(found->FullPath() + " has no " + name);
}

void AnimatedProperty::Take(const Type& of, void* at, std::string_view rest) {
    type = &of;
    data = at;
    if (rest.empty()) {
        switch (of.kind) {
        // Read and Write go through a float pointer, so a real of another size ends in the
        // exception below.
        case Type::Kind::Real:
            if (of.size == sizeof(float)) {
                kind = Number;
                return;
            }
            break;
        case Type::Kind::Integer:
        case Type::Kind::Enum: kind = Whole; return;
        case Type::Kind::Bool: kind = Bool; return;
        case Type::Kind::Text:
        case Type::Kind::Custom: kind = Custom; return;
        default: break;
        }
        throw std::runtime_error("that is no single value");
    }
    auto end = std::min(rest.find('.'), rest.size());
    auto part = rest.substr(0, end), further = rest.substr(std::min(end + 1, rest.size()));
    if (of.id == &typeId<Color> && part.size() == 1 && std::string_view("rgba").find(part[0]) != part.npos)
        return Take(TypeOf<float>(), static_cast<float*>(at) + std::string_view("rgba").find(part[0]), further);
    // The size bounds the axis: a tuple of 12 bytes holds three floats, so z is taken here and w,
    // at 3, is not.
    if (of.kind == Type::Kind::Tuple && AxisOf(part) >= 0 && std::size_t(AxisOf(part)) < of.size / sizeof(float))
        return Take(TypeOf<float>(), static_cast<float*>(at) + AxisOf(part), further);
    if (auto* member = of.Find(part))
        return Take(member->type(), static_cast<char*>(at) + member->offset, further);
    throw std::runtime_error("there is no member " + std::string(part));
}

float AnimatedProperty::Read() const {
    if (!object || (data && !component))
        return 0;
    switch (kind) {
    case Position: return object->localPosition()[axis];
    case Angles: return object->LocalAngles()[axis];
    case Scale: return object->localScale()[axis];
    case WholeScale: return object->localScale().x;
    case Anchored: return object->AddRect().anchoredPosition[axis];
    case Size: return object->AddRect().sizeDelta[axis];
    case Active: return object->ActiveSelf();
    case Number: return *static_cast<const float*>(data);
    case Whole: return float(type->ReadInteger(data));
    case Bool: return *static_cast<const bool*>(data);
    default: return 0;
    }
}

void AnimatedProperty::Write(float value) {
    if (!object || (data && !component))
        return;
    // Works on a copy with one axis replaced, so that the other axes keep what they have now and
    // the change passes through the object's setter.
    auto with = [&](Vec3 v) { return v[axis] = value, v; };
    switch (kind) {
    case Position: object->SetLocalPosition(with(object->localPosition())); break;
    case Angles: object->SetLocalAngles(with(object->LocalAngles())); break;
    case Scale: object->SetLocalScale(with(object->localScale())); break;
    case WholeScale: object->SetLocalScale(Vec3(value)); break;
    case Anchored: object->AddRect().anchoredPosition[axis] = value; break;
    case Size: object->AddRect().sizeDelta[axis] = value; break;
    case Active: object->SetActive(value > 0.5f); break;
    case Number: *static_cast<float*>(data) = value; break;
    // Rounds to the nearest, halves away from zero: 2.5 writes 3.
    case Whole: type->WriteInteger(data, std::lround(value)); break;
    case Bool: *static_cast<bool*>(data) = value > 0.5f; break;
    default: break;
    }
}

std::string AnimatedProperty::ReadText() const {
    std::string text;
    if (!component || kind != Custom)
        return text;
    if (type->kind == Type::Kind::Text)
        text = *static_cast<const std::string*>(data);
    else
        type->toText(data, text);
    return text;
}

void AnimatedProperty::WriteText(const std::string& value) {
    if (!component || kind != Custom)
        return;
    if (type->kind == Type::Kind::Text)
        *static_cast<std::string*>(data) = value;
    else
        type->fromText(data, value);
}

}
