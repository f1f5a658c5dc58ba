#include "framework/core/TypeReference.h"

namespace Bramblewick {

void TypeReference::SaveValue(std::string_view name) {
    name = name.substr(0, name.find(','));
    auto first = name.find_first_not_of(' ');
    typeName = first == name.npos ? "" : name.substr(first, name.find_last_not_of(' ') - first + 1);
}

std::string TypeReference::ToText(const World& world) const {
    if (!world.records.Knows(typeName))
        return "Null Type Reference";
    return typeName.substr(typeName.rfind('.') + 1);
}

void* TypeReference::Make(World& world, Key base) const {
    auto entry = world.records.Find(base, typeName);
    if (!entry)
        Check::Throw<Lodestar::InvalidOperationException>(
            Log::Format("{0} is no registered {1}", typeName, base->FullName()));
    return entry->make();
}

void TypeReference::BuildUp(World& world, Object& object) {
    object.SetWorld(world);
    if (world.injector)
        world.injector->BuildUp(object);
}

}

void Engine::Reflection<Bramblewick::TypeReference>::Describe(Type& type) {
    type.kind = Type::Kind::Custom;
    type.toText = [](const void* reference, std::string& out) {
        out += static_cast<const Bramblewick::TypeReference*>(reference)->Name();
    };
    type.fromText = [](void* reference, std::string_view text) {
        static_cast<Bramblewick::TypeReference*>(reference)->SaveValue(text);
    };
}

void Engine::Reflection<Bramblewick::AnimatorHash>::Describe(Type& type) {
    type.kind = Type::Kind::Custom;
    type.toText = [](const void* hash, std::string& out) {
        out += static_cast<const Bramblewick::AnimatorHash*>(hash)->Value();
    };
    type.fromText = [](void* hash, std::string_view text) {
        static_cast<Bramblewick::AnimatorHash*>(hash)->SetValue(text);
    };
}
