#include "engine/scene/SceneReader.h"
#include <cctype>

namespace Engine {

template <class F> void SceneReader::Try(const SceneObject& object, const std::string& member, F&& read) {
    try {
        read();
    } catch (const std::exception& error) {
        scenes.world().journal.Write(
            Severity::Error, file + ": " + object.FullPath() + ": " + member + ": " + error.what());
    }
}

std::unique_ptr<SceneObject> SceneReader::Read(const Json& description) {
    auto object = Make(description, nullptr);
    Apply(description, *object);
    return object;
}

std::unique_ptr<SceneObject> SceneReader::Make(const Json& description, const SceneObject* parent) {
    if (description.kind != Json::Kind::Object)
        throw JsonError(file + ": a scene object is written {…}");
    if (auto* from = description.Find("template")) {
        try {
            return scenes.Clone(*scenes.ReadTemplate(from->text).object);
        } catch (const std::exception& error) {
            auto* name = description.Find("name");
            auto place = (parent ? parent->FullPath() : "") + '/' + (name ? name->text : "Object");
            scenes.world().journal.Write(Severity::Error, file + ": " + place + ": template: " + error.what());
        }
    }
    return scenes.NewObject("Object");
}

static Vec3 ReadVector(const Json& value, float rest) {
    Vec3 v(rest);
    if (value.kind != Json::Kind::List || value.items.size() > 3)
        throw std::runtime_error("up to three numbers [x,y,z] expected");
    for (std::size_t i = 0; i < value.items.size(); ++i)
        v[int(i)] = value.items[i].As<float>({.strict = true});
    return v;
}

void SceneReader::Apply(const Json& description, SceneObject& object) {
    if (auto* name = description.Find("name"))
        object.name = name->text;  // first, for the errors
    for (std::size_t i = 0; i < description.items.size(); ++i) {
        auto& member = description.names[i];
        auto& value = description.items[i];
        Try(object, member, [&] {
            if (member == "name" || member == "template")
                value.As<std::string>();
            else if (member == "tag")
                object.tag = value.As<std::string>();
            else if (member == "layer") {
                auto named = scenes.layers.find(value.text);
                if (value.kind == Json::Kind::Text && named == scenes.layers.end())
                    throw std::runtime_error("there is no layer " + value.text);
                int layer = value.kind == Json::Kind::Text ? named->second : value.As<int>();
                if (layer < 0 || layer > 31)
                    throw std::runtime_error("layers go from 0 to 31");
                object.layer = layer;
            } else if (member == "active")
                object.SetActive(value.As<bool>());
            else if (member == "survives")
                object.dontDestroyOnLoad = value.As<bool>();
            else if (member == "position")
                object.SetLocalPosition(ReadVector(value, 0));
            else if (member == "angles")
                object.SetLocalAngles(ReadVector(value, 0));
            else if (member == "scale")
                object.SetLocalScale(value.kind == Json::Kind::List ? ReadVector(value, 1) : Vec3(value.As<float>()));
            else if (member == "rect")
                value.ReadInto(TypeOf<RectTransform>(), &object.AddRect(), {nullptr, true, {}});
            else if (member == "children")
                ReadChildren(value, object);
            else if (auto* type = scenes.world().components.Find(member)) {
                if (value.kind != Json::Kind::List)
                    ReadComponent(value, object, *type, 0);
                else
                    for (std::size_t n = 0; n < value.items.size(); ++n)
                        ReadComponent(value.items[n], object, *type, n);
            } else
                throw std::runtime_error(std::isupper((unsigned char)member[0]) ? "there is no such component"
                                                                                : "a scene object has no such member");
        });
    }
}

// A child changes the one of its name that the template brought, unless it comes from a template itself.
void SceneReader::ReadChildren(const Json& list, SceneObject& object) {
    if (list.kind != Json::Kind::List)
        throw std::runtime_error("a list expected");
    auto brought = object.children().size();
    for (auto& description : list.items) {
        SceneObject* child = nullptr;
        auto* name = description.Find("name");
        if (name && !description.Find("template"))
            for (std::size_t i = 0; i < brought && !child; ++i)
                if (object.children()[i]->name == name->text)
                    child = object.children()[i].get();
        if (!child)
            child = scenes.Place(
                Make(description, &object), &object, name ? std::string_view(name->text) : std::string_view());
        Apply(description, *child);
    }
}

void SceneReader::ReadComponent(const Json& value, SceneObject& object, const ComponentType& type, std::size_t index) {
    if (value.kind != Json::Kind::Object)
        throw std::runtime_error("a component is written {…}");
    Component* component = nullptr;
    for (auto& part : object.components())
        if (&part->GetType() == &type && index-- == 0) {
            component = part.get();
            break;
        }
    if (!component)
        component = object.AddComponent(type);
    for (std::size_t i = 0; i < value.items.size(); ++i) {
        auto& name = value.names[i];
        Try(object, std::string(type.name) + '.' + name, [&] {
            if (auto* member = type.Find(name))
                value.items[i].ReadInto(member->type(), reinterpret_cast<char*>(component) + member->offset,
                    {&scenes.world().records, true, {}});
            else if (name == "enabled")
                component->SetEnabled(value.items[i].As<bool>());
            else
                throw std::runtime_error("there is no such member");
        });
    }
}

}
