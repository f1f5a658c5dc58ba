#pragma once
#include "engine/base/Reflect.h"
#include "framework/core/Names.h"
#include <memory>

namespace Lodestar {

enum class DataType { Null, Int, Float, Bool, String, Array, Table };

// A JSON document that forgives: its parser takes what people type, and reading a value as another kind gives the
// nearest or 0. Nothing uses it yet: write new code with engine/base/Json.h. Nodes are shared, and equal only to
// themselves.
class Data {
public:
    using Ptr = std::shared_ptr<Data>;  // nullptr: nothing
    static Ptr Bool(bool value);
    static Ptr Int(std::int32_t value);
    static Ptr Float(float value);
    static Ptr String(std::string value);
    static Ptr Array();
    static Ptr Table();
    static Ptr GetFromJsonString(std::string_view text);  // the outermost list or table; throws std::runtime_error

    DataType Type() const { return type; }
    std::string ToJsonString() const;
    Ptr Clone() const;  // deep

    // ---- single values: what doesn't fit a value's kind leaves it as it was ----
    std::int32_t AsInt() const;
    float AsFloat() const;
    bool AsBool() const;
    std::string AsString() const;
    void SetInt(std::int32_t value) { Write(AsText(value)); }
    void SetFloat(float value);
    void SetBool(bool value) { Write(value ? "true" : "false"); }
    void SetString(const std::string& value) { Write(value); }

    // ---- lists and tables, which keep the order of adding ----
    std::size_t Count() const { return items.size(); }
    Ptr At(std::size_t position) const { return position < items.size() ? items[position].second : nullptr; }
    Ptr At(std::string_view key) const;
    void Set(std::size_t position, Ptr item);  // a list appends what lies behind its end
    void Set(const std::string& key, Ptr item) { Add(key, std::move(item)); }
    void Add(Ptr item) {
        if (type == DataType::Array && item)
            items.emplace_back("", std::move(item));
    }
    void Add(std::string key, Ptr item);  // a table gives an empty key a name of its own
    Ptr Remove(std::size_t position);     // what was removed
    Ptr Remove(std::string_view key);
    Ptr Remove(const Ptr& node);
    bool Contains(std::size_t position) const { return position < items.size(); }
    bool Contains(std::string_view key) const { return At(key) != nullptr; }
    const std::vector<std::pair<std::string, Ptr>>& Items() const { return items; }

    // ---- from and to records with REFLECT; RENAMED gives the key ----
    template <class T> static Ptr MakeDataFromObject(const T& value) { return FromValue(Engine::TypeOf<T>(), &value); }
    template <class T> static T MakeObjectFromData(const Ptr& data) {  // throws std::runtime_error when it is none
        T value{};
        if (!data || !data->ToValue(Engine::TypeOf<T>(), &value))
            throw std::runtime_error("The data is no " + Engine::typeId<T>.FullName());
        return value;
    }

private:
    explicit Data(DataType t) : type(t) {}
    static std::string AsText(std::int32_t value) { return std::to_string(value); }
    static Ptr FromValue(const Engine::Type& type, const void* value);
    bool ToValue(const Engine::Type& type, void* value) const;
    void Write(const std::string& text);
    DataType type;
    bool boolean = false;
    std::int32_t integer = 0;
    float real = 0;
    std::string text;
    std::vector<std::pair<std::string, Ptr>> items;  // a list's have no keys
};

}
