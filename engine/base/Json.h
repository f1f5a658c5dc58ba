#pragma once
#include "engine/base/Reflect.h"
#include <stdexcept>

// Compact JSON by fixed rules, the same for files, messages and saves: enumerations by name, 32-bit floats with
// 7 significant digits, "3.0" for a whole real, maps with text or enumeration keys as objects and all others as
// [{"Key":…,"Value":…}], null for what is empty, characters above 127 as \uXXXX.
namespace Engine {

struct JsonError : std::runtime_error {  // "file: path.to.member: what"
    using std::runtime_error::runtime_error;
};

// Records that data may name in "$type": only these, and only where they fit the declared type.
class Records {
public:
    struct Entry {
        std::string name;  // "Bramblewick.Match3.Chip"
        const std::type_info* info;
        TypeGetter type;
        void* (*make)();               // a new one, as a pointer to the base
        void* (*derived)(void* base);  // from a pointer to the base to one to the record itself
        void* (*base)(void* derived);
    };
    // Bases: the declared types that the record may stand for, besides its own.
    template <class T, class... Bases> void Add() {
        (AddFor<T, Bases>(), ...);
        AddFor<T, T>();
    }
    const Entry* Find(Key base, std::string_view fullName) const;
    const Entry* Find(Key base, const std::type_info& dynamicType) const;
    bool Knows(std::string_view fullName) const;  // for whatever base
    bool HasDerived(Key base) const;              // whether anything but the type itself may stand there
private:
    template <class T, class B> void AddFor() {
        static_assert(std::is_same_v<T, B> || std::has_virtual_destructor_v<B>, "is deleted through its base");
        Add(&typeId<B>,
            {typeId<T>.FullName(), &typeid(T), &TypeOf<T>, []() -> void* { return static_cast<B*>(new T()); },
                [](void* b) -> void* { return Down<T>(static_cast<B*>(b)); },
                [](void* d) -> void* { return static_cast<B*>(static_cast<T*>(d)); }});
    }
    template <class T, class B> static T* Down(B* base) {
        if constexpr (requires { static_cast<T*>(base); })
            return static_cast<T*>(base);
        else
            return dynamic_cast<T*>(base);  // a virtual base
    }
    void Add(Key base, Entry entry);
    std::unordered_map<Key, std::vector<Entry>> byBase;
};

struct JsonOptions {
    const Records* records = nullptr;
    bool strict = false;        // an unknown member is an error: authored files, not saves and messages
    std::string_view source{};  // named in errors: the file
};

// The text is written into `buffer`, so that a large one that is no longer needed can serve again.
std::string WriteJson(const Type& type, const void* value, const JsonOptions& options = {}, std::string buffer = {});
// Throws JsonError.
void ReadJson(const Type& type, void* value, std::string_view text, const JsonOptions& options = {});

template <class T> std::string ToJson(const T& value, const JsonOptions& options = {}) {
    return WriteJson(TypeOf<T>(), &value, options);
}
template <class T> T FromJson(std::string_view text, const JsonOptions& options = {}) {
    T value{};
    ReadJson(TypeOf<T>(), &value, text, options);
    return value;
}

// Whether it is JSON. Costs no memory, however long it is.
bool IsJson(std::string_view text);

// A member that may be anything, kept as the JSON text that it is: for what is only passed on, or read once its type is
// known.
struct JsonText {
    std::string text = "null";
    template <class T> static JsonText Of(const T& value, const JsonOptions& options = {}) {
        return {ToJson(value, options)};
    }
};
template <> struct Reflection<JsonText> {
    static void Describe(Type& t);
};

// A JSON text as a tree, for what has no record: scene files, remote calls. Members keep their order.
class Json {
public:
    enum class Kind : std::uint8_t { Null, Bool, Integer, Real, Text, List, Object };
    Kind kind = Kind::Null;
    bool boolean = false;
    std::int64_t integer = 0;  // its bits, when isUnsigned
    bool isUnsigned = false;   // an integer above the signed range
    double real = 0;
    std::string text;
    std::vector<Json> items;         // List: the elements; Object: the values
    std::vector<std::string> names;  // Object

    // Throws JsonError, also when there are more values: each takes some 130 bytes, though "0," may be all of it.
    static Json Parse(std::string_view text, std::string_view source = {}, std::size_t maxValues = std::size_t(-1));
    std::string Print(bool indented = false) const;
    const Json* Find(std::string_view name) const;  // nullptr when absent
    const Json& At(std::string_view name) const;    // throws JsonError
    Json& Set(std::string_view name, Json value);   // added or replaced
    double Number() const {
        return kind == Kind::Real ? real : isUnsigned ? double(std::uint64_t(integer)) : double(integer);
    }
    bool IsNull() const { return kind == Kind::Null; }

    // Into or out of a described value, by the same rules as the texts.
    void ReadInto(const Type& type, void* value, const JsonOptions& options = {}) const;
    template <class T> T As(const JsonOptions& options = {}) const {
        T value{};
        ReadInto(TypeOf<T>(), &value, options);
        return value;
    }
    template <class T> static Json Of(const T& value) { return Parse(ToJson(value)); }

    static Json Text(std::string value) {
        Json j;
        j.kind = Kind::Text;
        j.text = std::move(value);
        return j;
    }
    static Json Integer(std::int64_t value) {
        Json j;
        j.kind = Kind::Integer;
        j.integer = value;
        return j;
    }
    static Json Real(double value) {
        Json j;
        j.kind = Kind::Real;
        j.real = value;
        return j;
    }
    static Json Bool(bool value) {
        Json j;
        j.kind = Kind::Bool;
        j.boolean = value;
        return j;
    }
    static Json List() {
        Json j;
        j.kind = Kind::List;
        return j;
    }
    static Json Object() {
        Json j;
        j.kind = Kind::Object;
        return j;
    }
};

}
