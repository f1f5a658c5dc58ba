#include "engine/scene/Component.h"
#include "engine/scene/SceneManager.h"

namespace Engine {

void* Component::As(Key key) { return key == &typeId<Component> ? this : nullptr; }

void Component::SetEnabled(bool value) {
    if (enabled == value)
        return;
    enabled = value;
    if (owner)
        owner->scenes.RefreshEnabled(*this);
}

static std::string Quoted(const char* text) { return text ? '"' + std::string(text) + '"' : "null"; }

void Component::BindFields() {
    for (Field* f = fields; f; f = f->next) {
        auto type = [&] { return '"' + std::string(f->type->ShortName()) + '"'; };
        void* found = nullptr;
        switch (f->kind) {
        case Field::Kind::Dependency: continue;
        case Field::Kind::Self:
            found = owner->FindComponent(f->type);
            if (!found)
                throw MissingComponent("Can not find component with type " + type());
            break;
        case Field::Kind::Parent:
            found = owner->FindInParents(f->type);
            if (!found)
                throw MissingComponent("Can not find component in parent with type " + type());
            break;
        case Field::Kind::Child:
            found = owner->FindInChildren(f->type, f->name, true);
            if (!found)
                throw MissingComponent(
                    "Can not find component in children with type " + type() + " with name " + Quoted(f->name));
            break;
        case Field::Kind::Children:
            f->Set(nullptr);
            owner->EachInChildren(
                f->type, false, f, [](void* field, void* each) { static_cast<Field*>(field)->Set(each); });
            continue;
        }
        f->Set(found);
    }
}

void* LinkBase::Resolve(Key key, bool required) const {
    if (target)
        return typed;
    typed = nullptr;
    if (owner && !path.empty()) {
        auto& from = owner->object();
        SceneObject* object = path == "." ? &from
            : path[0] == '/'              ? from.world().scenes.Find(path)
                                          : from.FindChild(path);
        if (object && !key) {
            typed = object;
            target = object;
        } else if (object)
            for (auto& part : object->components())
                if ((typed = part->As(key))) {
                    target = part.get();
                    break;
                }
    }
    if (!typed && required)
        throw MissingComponent(
            (owner ? std::string(owner->GetType().name) + " of " + owner->object().FullPath() : "An unbound link") +
            " can not find " + (key ? std::string(key->ShortName()) : "an object") + " at \"" + path + '"');
    return typed;
}

}
