#include "framework/persistence/DataTree.h"
#include "engine/base/Hex.h"
#include "engine/base/Json.h"
#include "engine/base/Number.h"
#include <charconv>
#include <stdexcept>

namespace Lodestar {

Data::Ptr Data::Bool(bool value) {
    Ptr d(new Data(DataType::Bool));
    d->boolean = value;
    return d;
}
Data::Ptr Data::Int(std::int32_t value) {
    Ptr d(new Data(DataType::Int));
    d->integer = value;
    return d;
}
Data::Ptr Data::Float(float value) {
    Ptr d(new Data(DataType::Float));
    d->real = value;
    return d;
}
Data::Ptr Data::String(std::string value) {
    Ptr d(new Data(DataType::String));
    d->text = std::move(value);
    return d;
}
Data::Ptr Data::Array() { return Ptr(new Data(DataType::Array)); }
Data::Ptr Data::Table() { return Ptr(new Data(DataType::Table)); }

namespace {
template <class N> void Parse(std::string_view text, N& value) { value = Engine::ToNumber<N>(text).value_or(value); }
std::string FloatText(float value) {
    char text[40];
    return {text, std::to_chars(text, text + sizeof text, value).ptr};
}
std::string Escaped(std::string_view text, bool controls) {
    static constexpr std::string_view special = "\b\t\n\f\r", letters = "btnfr";
    std::string out;
    for (char c : text) {
        auto found = controls ? special.find(c) : special.npos;
        if (found != special.npos)
            out += {'\\', letters[found]};
        else if (c == '"' || c == '\\')
            out += {'\\', c};
        else
            out += c;
    }
    return out;
}
std::string NewKey() {
    auto key = Engine::SecretId();
    for (std::size_t dash : {8, 13, 18, 23})
        key.insert(dash, 1, '-');
    return key;
}
std::int32_t Whole(float value) {
    return value >= 0x1p31f ? INT32_MAX : value < -0x1p31f || std::isnan(value) ? INT32_MIN : std::int32_t(value);
}
}

// ---- values ----
std::string Data::AsString() const {
    switch (type) {
    case DataType::Bool: return boolean ? "true" : "false";
    case DataType::Int: return AsText(integer);
    case DataType::Float: return FloatText(real);
    case DataType::String: return text;
    default: return "";
    }
}
std::int32_t Data::AsInt() const {
    if (type == DataType::Float)
        return Whole(real);
    std::int32_t value = 0;
    Parse(AsString(), value);
    return value;
}
float Data::AsFloat() const {
    float value = 0;
    Parse(AsString(), value);
    return value;
}
bool Data::AsBool() const {
    auto value = AsString();
    return value != "false" && !value.empty();
}
void Data::SetFloat(float value) {
    if (type == DataType::Int)
        integer = Whole(value);
    else
        Write(FloatText(value));
}
void Data::Write(const std::string& value) {
    switch (type) {
    case DataType::Bool:
        if (value == "true" || value == "false")
            boolean = value == "true";
        break;
    case DataType::Int: Parse(value, integer); break;
    case DataType::Float: Parse(value, real); break;
    case DataType::String: text = value; break;
    default: break;
    }
}

// ---- lists and tables ----
Data::Ptr Data::At(std::string_view key) const {
    if (type == DataType::Table)
        for (auto& [name, item] : items)
            if (name == key)
                return item;
    return nullptr;
}
void Data::Set(std::size_t position, Ptr item) {
    if (!item)
        return;
    if (position < items.size())
        items[position].second = std::move(item);
    else
        Add(std::move(item));
}
void Data::Add(std::string key, Ptr item) {
    if (type != DataType::Table)
        return Add(std::move(item));
    if (!item)
        return;
    if (key.empty())
        key = NewKey();
    for (auto& [name, old] : items)
        if (name == key) {
            old = std::move(item);
            return;
        }
    items.emplace_back(std::move(key), std::move(item));
}
Data::Ptr Data::Remove(std::size_t position) {
    auto removed = At(position);
    if (removed)
        items.erase(items.begin() + std::ptrdiff_t(position));
    return removed;
}
Data::Ptr Data::Remove(std::string_view key) {
    if (type == DataType::Table)
        for (std::size_t i = 0; i < items.size(); ++i)
            if (items[i].first == key)
                return Remove(i);
    return nullptr;
}
Data::Ptr Data::Remove(const Ptr& node) {
    for (std::size_t i = 0; i < items.size(); ++i)
        if (items[i].second == node)
            return Remove(i);
    return nullptr;
}
Data::Ptr Data::Clone() const {
    Ptr copy(new Data(*this));
    for (auto& [key, item] : copy->items)
        item = item->Clone();
    return copy;
}

std::string Data::ToJsonString() const {
    if (type == DataType::String)
        return "\"" + Escaped(text, false) + "\"";
    if (type != DataType::Array && type != DataType::Table)
        return AsString();
    std::string out;
    for (auto& [key, item] : items) {
        if (!out.empty())
            out += ',';
        if (type == DataType::Table)
            out.append("\"").append(Escaped(key, true)).append("\":");
        out += item->ToJsonString();
    }
    return type == DataType::Table ? "{" + out + "}" : "[" + out + "]";
}

// ---- parser ----
namespace {
// Takes a text letter by letter. A value is a token until a comma or bracket ends it.
class Reader {
public:
    explicit Reader(std::string_view t) : text(t) {}
    Data::Ptr Read();

private:
    void TakeEscaped();
    void TakeSign(char c);
    void Open(Data::Ptr made);
    void Finish();
    void Place(Data::Ptr value);

    std::string_view text;
    std::size_t at = 0;
    Data::Ptr outermost;
    std::vector<Data::Ptr> open;
    std::string key, token;  // a quoted token keeps its quotation marks
    bool quoted = false;
};

Data::Ptr Reader::Read() {
    for (; at < text.size(); ++at) {
        char c = text[at];
        if (c == '\n' || c == '\r')
            continue;
        if (c == '\\')
            TakeEscaped();
        else if (c == '"') {
            quoted = !quoted;
            token += c;
        } else if (quoted)
            token += c;
        else
            TakeSign(c);
    }
    if (quoted)
        throw std::runtime_error("JSON Parse: Quotation marks seems to be messed up.");
    return outermost;
}

void Reader::TakeEscaped() {
    if (++at >= text.size() || !quoted)
        return;
    static constexpr std::string_view letters = "bfnrt", special = "\b\f\n\r\t";
    if (auto found = letters.find(text[at]); found != letters.npos)
        token += special[found];
    else if (text[at] != 'u')
        token += text[at];
    else {  // with its other half, when it is one
        auto size = text.substr(at + 5, 2) == "\\u" && text.substr(at + 1, 1).find_first_of("dD") == 0 ? 10u : 4u;
        try {
            token += Engine::FromJson<std::string>("\"\\" + std::string(text.substr(at, size + 1)) + "\"");
        } catch (const Engine::JsonError&) {
        }
        at += size;
    }
}

void Reader::TakeSign(char c) {
    switch (c) {
    case ' ':
    case '\t': break;
    case '{': Open(Data::Table()); break;
    case '[': Open(Data::Array()); break;
    case ':':
        key = token.size() >= 2 ? token.substr(1, token.size() - 2) : "";
        token.clear();
        break;
    case ',': Finish(); break;
    case '}':
    case ']':
        if (open.empty())
            throw std::runtime_error("JSON Parse: Too many closing brackets");
        Finish();
        open.pop_back();
        break;
    default: token += c;
    }
}

void Reader::Open(Data::Ptr made) {
    if (open.size() == 1000)
        throw std::runtime_error("JSON Parse: Nested too deeply.");
    if (!outermost)
        outermost = made;
    Place(made);
    open.push_back(std::move(made));
    token.clear();
    key.clear();
}

void Reader::Finish() {
    if (token.starts_with('"'))
        Place(Data::String(token.substr(1, token.size() - 2)));
    else if (token.find('.') != token.npos) {
        float value = 0;
        Parse(token, value);
        Place(Data::Float(value));
    } else if (!token.empty()) {
        std::int32_t value = 0;
        Parse(token, value);
        Place(Data::Int(value));
    }
    token.clear();
    key.clear();
}

void Reader::Place(Data::Ptr value) {
    if (open.empty())
        return;
    if (open.back()->Type() == DataType::Array)
        return open.back()->Add(std::move(value));
    key.erase(0, key.find_first_not_of(" \t"));
    key.erase(key.find_last_not_of(" \t") + 1);
    if (!key.empty())
        open.back()->Add(key, std::move(value));
}
}

Data::Ptr Data::GetFromJsonString(std::string_view text) { return Reader(text).Read(); }

// ---- records ----
Data::Ptr Data::FromValue(const Engine::Type& type, const void* value) {
    using Kind = Engine::Type::Kind;
    struct Filling {
        Ptr into;
        const Engine::Type& type;
    } filling{type.kind == Kind::Map ? Table() : Array(), type};
    switch (type.kind) {
    case Kind::Bool: return Bool(*static_cast<const bool*>(value));
    case Kind::Integer:
        return type.size == 4 && type.isSigned ? Int(*static_cast<const std::int32_t*>(value)) : nullptr;
    case Kind::Real: return type.size == sizeof(float) ? Float(*static_cast<const float*>(value)) : nullptr;
    case Kind::Text: return String(*static_cast<const std::string*>(value));
    case Kind::Enum: return String(Engine::EnumText(type, type.ReadInteger(value)));
    case Kind::List:
    case Kind::Map:
        type.each(value, &filling, [](void* context, const void* key, const void* item) {
            auto& f = *static_cast<Filling*>(context);
            auto name = key ? FromValue(f.type.key(), key) : nullptr;
            f.into->Add(name ? name->AsString() : "", FromValue(f.type.element(), item));
        });
        return filling.into;
    case Kind::Record: {
        auto table = Table();
        for (auto& member : type.members)
            table->Add(
                std::string(member.name), FromValue(member.type(), static_cast<const char*>(value) + member.offset));
        return table;
    }
    default: return nullptr;
    }
}

bool Data::ToValue(const Engine::Type& wanted, void* value) const {
    using Kind = Engine::Type::Kind;
    switch (wanted.kind) {
    case Kind::Bool: return type == DataType::Bool && (*static_cast<bool*>(value) = boolean, true);
    case Kind::Integer:
        return type == DataType::Int && wanted.size == 4 && wanted.isSigned &&
            (*static_cast<std::int32_t*>(value) = integer, true);
    case Kind::Real:
        return type == DataType::Float && wanted.size == sizeof(float) && (*static_cast<float*>(value) = real, true);
    case Kind::Text: return type == DataType::String && (*static_cast<std::string*>(value) = text, true);
    case Kind::Enum: {
        auto known = type == DataType::String ? wanted.ValueOfName(text) : std::nullopt;
        if (known)
            wanted.WriteInteger(value, *known);
        return known.has_value();
    }
    case Kind::List:
    case Kind::Map: {
        if (type != (wanted.kind == Kind::Map ? DataType::Table : DataType::Array))
            return false;
        wanted.clear(value);
        for (std::size_t i = 0; i < items.size(); ++i) {
            struct Reading {
                const Engine::Type& wanted;
                const std::string& key;
                bool fits = true;
            } reading{wanted, items[i].first};
            void* item = wanted.add(value, i, &reading, [](void* context, void* key) {
                auto& r = *static_cast<Reading*>(context);
                auto& type = r.wanted.key();
                r.fits = type.kind == Kind::Integer ? Int(String(r.key)->AsInt())->ToValue(type, key)
                                                    : String(r.key)->ToValue(type, key);
            });
            if (!item || !reading.fits || !items[i].second->ToValue(wanted.element(), item))
                return false;
        }
        return true;
    }
    case Kind::Record:
        if (type != DataType::Table)
            return false;
        for (auto& member : wanted.members)
            if (auto item = At(member.name);
                item && !item->ToValue(member.type(), static_cast<char*>(value) + member.offset))
                return false;
        return true;
    default: return false;
    }
}

}
