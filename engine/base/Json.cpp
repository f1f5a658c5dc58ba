/*
 * Keeps the registry of records that "$type" may name, and looks up, changes and prints the nodes
 * of a Json tree. Records are filed under each base they may stand for, so a search begins with
 * the declared type and goes through its list by name or by dynamic type. An object is two
 * parallel vectors, names and items, which Find and Print read by the same index.
 */
#include "engine/base/JsonDetail.h"
#include <algorithm>

namespace Engine {

// Adding a type twice for one base changes nothing; the type_info objects are compared, not their
// addresses.
void Records::Add(Key base, Entry entry) {
    auto& list = byBase[base];
    if (std::none_of(list.begin(), list.end(), [&](auto& e) { return *e.info == *entry.info; }))
        list.push_back(std::move(entry));
}

const Records::Entry* Records::Find(Key base, std::string_view fullName) const {
    if (auto found = byBase.find(base); found != byBase.end())
        for (auto& entry : found->second)
            if (entry.name == fullName)
                return &entry;
    return nullptr;
}

const Records::Entry* Records::Find(Key base, const std::type_info& dynamicType) const {
    if (auto found = byBase.find(base); found != byBase.end())
        for (auto& entry : found->second)
            if (*entry.info == dynamicType)
                return &entry;
    return nullptr;
}

bool Records::Knows(std::string_view fullName) const {
    for (auto& [base, entries] : byBase)
        for (auto& entry : entries)
            if (entry.name == fullName)
                return true;
    return false;
}

bool Records::HasDerived(Key base) const {
    auto found = byBase.find(base);
    if (found == byBase.end())
        return false;
    // Add never leaves a list empty, so [0] exists. A single entry still counts when it is a
    // derived type and the base itself was not registered.
    return found->second.size() > 1 || found->second[0].type().id != base;
}

void Reflection<JsonText>::Describe(Type& t) {
    t.kind = Type::Kind::Custom;
    t.isJson = true;
    t.toText = [](const void* value, std::string& out) { out = static_cast<const JsonText*>(value)->text; };
    t.fromText = [](void* value, std::string_view text) { static_cast<JsonText*>(value)->text = text; };
}

const Json* Json::Find(std::string_view name) const {
    for (std::size_t i = 0; i < names.size(); ++i)
        if (names[i] == name)
            return &items[i];
    return nullptr;
}

const Json& Json::At(std::string_view name) const {
    if (auto found = Find(name))
        return *found;
    throw JsonError("there is no member \"" + std::string(name) + "\"");
}

// The reference points into items, so a later Set that adds a member may invalidate it.
Json& Json::Set(std::string_view name, Json value) {
    kind = Kind::Object;
    if (auto found = const_cast<Json*>(Find(name)))
        return *found = std::move(value);
    names.emplace_back(name);
    return items.emplace_back(std::move(value));
}

static void Print(const Json& json, std::string& out, int indent) {  // indent < 0: compact
    auto separate = [&](int to) {
        if (to >= 0)
            out.append("\n").append(std::size_t(to) * 2, ' ');
    };
    // Compact stays -1 all the way down; otherwise members of a value at depth 0 stand two blanks
    // in.
    int inner = indent < 0 ? -1 : indent + 1;
    switch (json.kind) {
    case Json::Kind::Null: out += "null"; return;
    case Json::Kind::Bool: out += json.boolean ? "true" : "false"; return;
    case Json::Kind::Real: return JsonDetail::AppendReal(out, json.real);
    case Json::Kind::Text: return JsonDetail::AppendText(out, json.text);
    case Json::Kind::Integer:
        // UINT64_MAX is kept as -1 and would be printed so without this.
        if (json.isUnsigned)
            JsonDetail::AppendUnsigned(out, std::uint64_t(json.integer));
        else
            JsonDetail::AppendInteger(out, json.integer);
        return;
    case Json::Kind::List:
    case Json::Kind::Object: break;
    }
    bool object = json.kind == Json::Kind::Object;
    out += object ? '{' : '[';
    for (std::size_t i = 0; i < json.items.size(); ++i) {
        if (i)
            out += ',';
        separate(inner);
        if (object) {
            JsonDetail::AppendText(out, json.names[i]);
            out += indent < 0 ? ":" : ": ";
        }
        Print(json.items[i], out, inner);
    }
    // Nothing between the brackets means no line break either: [] or {}.
    if (!json.items.empty())
        separate(indent);
    out += object ? '}' : ']';
}

std::string Json::Print(bool indented) const {
    std::string out;
    Engine::Print(*this, out, indented ? 0 : -1);
    return out;
}

}
