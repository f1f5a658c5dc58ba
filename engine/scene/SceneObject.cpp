#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneManager.h"
#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

namespace Engine {

SceneObject::SceneObject(SceneManager& s) : scenes(s), id(++s.lastId) { SetWorld(s.world()); }

// ---- Tree ----
std::unique_ptr<SceneObject> SceneObject::Detach() {
    auto& siblings = up ? up->down : scenes.roots;
    auto at = std::find_if(siblings.rbegin(), siblings.rend(), [this](auto& o) { return o.get() == this; });
    if (at == siblings.rend())
        return nullptr;
    auto taken = std::move(*at);
    siblings.erase(std::next(at).base());
    up = nullptr;
    return taken;
}

void SceneObject::Attach(std::unique_ptr<SceneObject> made, SceneObject* parent) {
    up = parent;
    (parent ? parent->down : scenes.roots).push_back(std::move(made));
    held = false;
    stale = false;
    Moved();
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPlacement) {
    if (parent == up || gone || (parent && parent->gone))
        return;
    for (auto* o = parent; o; o = o->up)
        if (o == this)
            throw std::invalid_argument(FullPath() + " can't be put below itself");
    Mat4 before = WorldMatrix();
    Quat turned = WorldRotation();
    auto self = Detach();
    if (!self)
        throw std::logic_error(name + " belongs to a template");
    Attach(std::move(self), parent);
    if (keepWorldPlacement) {
        SetWorldRotation(turned);
        Mat4 local = parent ? Mat4(glm::inverse(parent->WorldMatrix())) * before : before;
        if (!parent || std::abs(glm::determinant(parent->WorldMatrix())) > 1e-12f) {
            position = Vec3(local[3]);
            Vec3 size{glm::length(Vec3(local[0])), glm::length(Vec3(local[1])), glm::length(Vec3(local[2]))};
            for (int i = 0; i < 3; ++i)
                scale[i] = std::copysign(size[i], scale[i]);
        }
        Moved();
    }
    UpdateActivity();
}

int SceneObject::SiblingIndex() const {
    auto& siblings = up ? up->down : scenes.roots;
    auto at = std::find_if(siblings.begin(), siblings.end(), [this](auto& o) { return o.get() == this; });
    return int(at - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    auto& siblings = up ? up->down : scenes.roots;
    int from = SiblingIndex(), last = int(siblings.size()) - 1;
    if (from > last)
        return;
    int to = index < 0 || index > last ? last : index;
    auto at = siblings.begin();
    if (from < to)
        std::rotate(at + from, at + from + 1, at + to + 1);
    else
        std::rotate(at + to, at + from, at + from + 1);
}

SceneObject* SceneObject::FindChild(std::string_view path) const {
    auto* at = this;
    while (at && !path.empty()) {
        auto end = std::min(path.find('/'), path.size());
        auto part = path.substr(0, end);
        path.remove_prefix(std::min(end + 1, path.size()));
        auto found = std::find_if(
            at->down.begin(), at->down.end(), [&](auto& o) { return part == "*" ? o->self : o->name == part; });
        at = found == at->down.end() ? nullptr : found->get();
    }
    return at == this ? nullptr : const_cast<SceneObject*>(at);
}

std::string SceneObject::FullPath() const { return (up ? up->FullPath() : "") + '/' + name; }

// ---- Activity ----
void SceneObject::SetActive(bool value) {
    if (self == value)
        return;
    self = value;
    UpdateActivity();
}

void SceneObject::CollectActivity(bool above, std::vector<Component*>& on, std::vector<Component*>& off) {
    bool now = above && self && !held;
    if (now == effective || gone)
        return;
    effective = now;
    if (!now)
        StopAllRoutines();
    for (auto& part : parts)
        (now ? on : off).push_back(part.get());
    for (auto& child : down)
        child->CollectActivity(now, on, off);
}

void SceneObject::UpdateActivity() {
    bool above = !up || up->effective;
    if ((above && self && !held) == effective)
        return;
    std::vector<Component*> on, off;
    CollectActivity(above, on, off);
    scenes.Rest(off);
    scenes.Wake(on);
}

void SceneObject::Destroy() {
    if (destroyed)
        return;
    destroyed = true;
    scenes.DestroyLater(*this);
}

void SceneObject::DestroyNow() {
    destroyed = true;
    SceneObject* self = this;
    if (!gone)
        scenes.Remove({&self, 1});
}

// ---- Placement ----
void SceneObject::Moved() {
    if (stale)
        return;
    stale = true;
    ++version;
    for (auto& child : down)
        child->Moved();
}

const Mat4& SceneObject::WorldMatrix() const {
    if (stale) {
        Mat4 local = glm::mat4_cast(rotation);
        local[0] *= scale.x;
        local[1] *= scale.y;
        local[2] *= scale.z;
        local[3] = Vec4(position, 1);
        matrix = up ? up->WorldMatrix() * local : local;
        stale = false;
    }
    return matrix;
}

// What is squashed flat has no way back; then the point stays as it is.
static Vec3 Back(const Mat4& matrix, Vec3 point) {
    return std::abs(glm::determinant(matrix)) > 1e-12f ? Vec3(glm::inverse(matrix) * Vec4(point, 1)) : point;
}

Vec3 SceneObject::ToLocal(Vec3 point) const { return Back(WorldMatrix(), point); }
void SceneObject::SetWorldPosition(Vec3 p) { SetLocalPosition(up ? Back(up->WorldMatrix(), p) : p); }
Quat SceneObject::WorldRotation() const { return up ? up->WorldRotation() * rotation : rotation; }
void SceneObject::SetWorldRotation(Quat r) { SetLocalRotation(up ? glm::inverse(up->WorldRotation()) * r : r); }
void SceneObject::SetLocalAngles(Vec3 degrees) { SetLocalRotation(RotationOf(degrees)); }
Vec3 SceneObject::LocalAngles() const { return AnglesOf(rotation); }

RectTransform& SceneObject::AddRect() {
    if (!rectangle)
        rectangle = std::make_unique<RectTransform>();
    return *rectangle;
}

// ---- Components ----
Component* SceneObject::AddComponent(const ComponentType& type) {
    if (!type.make)
        throw std::logic_error(std::string(type.name) + " is abstract");
    auto* part = parts.emplace_back(type.make()).get();
    part->owner = this;
    part->type = &type;
    part->SetWorld(world());
    if (effective)
        scenes.Wake({&part, 1});
    return part;
}

void SceneObject::DestroyComponent(Component* part) {
    if (part && part->owner == this && !part->destroyed) {
        part->destroyed = true;
        scenes.DestroyLater(*part);
    }
}

void* SceneObject::FindComponent(Key type) const {
    for (auto& part : parts)
        if (void* found = part->As(type))
            return found;
    return nullptr;
}

void* SceneObject::FindInParents(Key type) const {
    for (auto* o = this; o; o = o->up)
        if (void* found = o->FindComponent(type))
            return found;
    return nullptr;
}

void* SceneObject::FindInChildren(Key type, const char* childName, bool includeInactive) const {
    if (!includeInactive && !effective)
        return nullptr;
    if (childName) {  // the last one wins
        for (auto child = down.rbegin(); child != down.rend(); ++child)
            if (void* found = (*child)->FindInChildren(type, childName, includeInactive))
                return found;
        if (name != childName)
            return nullptr;
        for (auto part = parts.rbegin(); part != parts.rend(); ++part)
            if (void* found = (*part)->As(type))
                return found;
        return nullptr;
    }
    if (void* found = FindComponent(type))
        return found;
    for (auto& child : down)
        if (void* found = child->FindInChildren(type, nullptr, includeInactive))
            return found;
    return nullptr;
}

void SceneObject::EachInChildren(Key type, bool includeInactive, void* context, void (*found)(void*, void*)) const {
    if (!includeInactive && !effective)
        return;
    for (auto& part : parts)
        if (void* typed = part->As(type))
            found(context, typed);
    for (auto& child : down)
        child->EachInChildren(type, includeInactive, context, found);
}

}
