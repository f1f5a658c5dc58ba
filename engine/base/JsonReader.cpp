/*
 * Reads JSON into described values or into a tree, and checks whether a text is JSON. Reader works
 * on one of two sources with the same operations: TextSource scans characters, TreeSource walks
 * over Json nodes. Reader::Value peeks at the kind of what comes next, picks the way by the Type,
 * and calls itself for elements, members and keys. ParseTree and IsJson use a TextSource without a
 * Reader. Peek has to come before a value is read, because it skips the blanks and the reads start
 * right at the value.
 */
#include "engine/base/JsonDetail.h"
#include "engine/base/Utf8.h"
#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstring>
#include <limits>

namespace Engine {
using namespace JsonDetail;

namespace {
// When isReal is set, real holds the value, otherwise integer does. 18446744073709551615 is kept
// as integer -1 with isUnsigned set.
struct Number {
    bool isReal = false, isUnsigned = false;  // isUnsigned: above the signed range
    std::int64_t integer = 0;
    double real = 0;
    double AsReal() const { return isReal ? real : isUnsigned ? double(std::uint64_t(integer)) : double(integer); }
};

// A double holds powers of ten exactly up to 10^22, so the table ends there. ReadNumber divides by
// them.
constexpr std::array<double, 23> exactPowers = {1e0, 1e1, 1e2, 1e3, 1e4, 1e5, 1e6, 1e7, 1e8, 1e9, 1e10, 1e11, 1e12,
    1e13, 1e14, 1e15, 1e16, 1e17, 1e18, 1e19, 1e20, 1e21, 1e22};

// The two things that JSON is read from have the same operations: a text, which moves on as it is read ...
class TextSource {
public:
    struct Loop {
        bool first = true;
    };
    using Mark = const char*;
    TextSource(std::string_view text, std::string_view s)
        : source(s), begin(text.data()), at(begin), end(begin + text.size()) {
        // Skips a UTF-8 byte order mark.
        if (text.starts_with("\xef\xbb\xbf"))
            at += 3;
    }
    // A mark is a position to come back to, for values that can't be read until something behind
    // them is known.
    Mark Here() const { return at; }
    void Return(Mark mark) { at = mark; }

    // Judges by the first character alone and doesn't consume it. Digits and a minus are reported
    // as Integer even if a point or exponent follows; ReadNumber finds out.
    Json::Kind Peek(const Place* place) {
        Space();
        if (at == end)
            Fail(place, "the text ends early");
        switch (*at) {
        case '{': return Json::Kind::Object;
        case '[': return Json::Kind::List;
        case '"': return Json::Kind::Text;
        case 't':
        case 'f': return Json::Kind::Bool;
        case 'n': return Json::Kind::Null;
        case '-':
        case '0':
        case '1':
        case '2':
        case '3':
        case '4':
        case '5':
        case '6':
        case '7':
        case '8':
        case '9': return Json::Kind::Integer;
        case 'N':
        case 'I': return Json::Kind::Real;
        }
        Fail(place, "a value expected");
    }
    void Null(const Place* place) { Word("null", place); }
    bool Bool(const Place* place) {
        bool value = *at == 't';
        Word(value ? "true" : "false", place);
        return value;
    }
    // Starts on the opening quote. A text without escapes is returned as a view into the source,
    // without a copy; otherwise the view points into scratch and lasts until scratch is changed.
    std::string_view Text(std::string& scratch, const Place* place) {
        auto from = ++at;
        while (at != end && *at != '"' && *at != '\\' && *at != '\n' && *at != '\r')
            ++at;
        // Moves past the closing quote but measures up to it: "abc" gives 3 characters.
        if (at != end && *at == '"')
            return {from, std::size_t(at++ - from)};
        return EscapedText(from, scratch, place);
    }
    Number ReadNumber(const Place* place);

    void Enter() { ++at; }  // after Peek
    // Returns true with the position before an item, or false once the closing bracket is
    // consumed. The Loop must be fresh for each list or object.
    bool NextItem(Loop& loop, const Place* place, char close = ']') {
        Space();
        // A closing bracket without an item before it is accepted here only for an empty list.
        // After a comma, as in "[1,]", true is returned and reading the next value fails.
        if (at != end && *at == close && loop.first)
            return ++at, false;
        if (!loop.first) {
            if (at != end && *at == close)
                return ++at, false;
            if (at == end || *at != ',')
                Fail(place, close == ']' ? "\",\" or \"]\" expected" : "\",\" or \"}\" expected");
            ++at;
        }
        loop.first = false;
        return true;
    }
    // Leaves the position behind the colon. The name may lie in scratch, so it is lost when the
    // same scratch is used again.
    bool NextMember(Loop& loop, std::string& scratch, std::string_view& name, const Place* place) {
        if (!NextItem(loop, place, '}'))
            return false;
        Space();
        if (at == end || *at != '"')
            Fail(place, "the name of a member expected");
        name = Text(scratch, place);
        Space();
        if (at == end || *at != ':')
            Fail(place, "\":\" expected");
        ++at;
        return true;
    }
    // Passes over one value and checks its syntax completely on the way, which is what IsJson
    // relies on. The depth is counted from where the skipping begins.
    void Skip(const Place* place, int nesting = 0) {
        std::string scratch;
        std::string_view name;
        auto kind = Peek(place);
        Loop loop;
        if (nesting > 2 * maxNesting)
            Fail(place, "nested too deeply");
        switch (kind) {
        case Json::Kind::Object:
            Enter();
            while (NextMember(loop, scratch, name, place))
                Skip(place, nesting + 1);
            break;
        case Json::Kind::List:
            Enter();
            while (NextItem(loop, place))
                Skip(place, nesting + 1);
            break;
        case Json::Kind::Text: Text(scratch, place); break;
        case Json::Kind::Bool: Bool(place); break;
        case Json::Kind::Null: Null(place); break;
        default: ReadNumber(place);
        }
    }
    // The characters are taken over unchanged, blanks inside included.
    std::string Raw(const Place* place) {  // after Peek
        auto from = at;
        Skip(place);
        return {from, at};
    }
    void Finish() {
        Space();
        if (at != end)
            Fail(nullptr, "more text after the end of the value");
    }
    // Lines are counted only now, when there is an error to report, so reading doesn't have to
    // keep track of them.
    [[noreturn]] void Fail(const Place* place, std::string_view what) const {
        JsonDetail::Fail(source, place, what, 1 + int(std::count(begin, at, '\n')));
    }

private:
    void Space() {
        while (at != end && (*at == ' ' || *at == '\n' || *at == '\r' || *at == '\t'))
            ++at;
    }
    // Characters below '0' wrap around to large unsigned numbers, so one comparison covers both
    // ends.
    bool Digit() const { return at != end && unsigned(*at - '0') < 10; }
    // Near the end substr gives fewer characters, and "nul" simply differs from "null". What
    // follows the word is not looked at; "truex" fails at the next step.
    void Word(std::string_view word, const Place* place) {
        if (std::string_view(at, end - at).substr(0, word.size()) != word)
            Fail(place, "a value expected");
        at += word.size();
    }
    std::string_view EscapedText(const char* from, std::string& scratch, const Place* place);
    unsigned Unit(const Place* place);

    std::string_view source;
    const char *begin, *at, *end;
};

// from_chars stops at the first character that is no hexadecimal digit, so "12g4" ends after two
// and is refused.
unsigned TextSource::Unit(const Place* place) {  // the four digits after \u
    unsigned unit = 0;
    if (end - at < 4 || std::from_chars(at, at + 4, unit, 16).ptr != at + 4)
        Fail(place, "four hexadecimal digits expected after \\u");
    at += 4;
    return unit;
}

// Takes over where Text stopped, at a backslash, a line break or the end. What was scanned so far
// needs no change and is copied first.
std::string_view TextSource::EscapedText(const char* from, std::string& scratch, const Place* place) {
    scratch.assign(from, at);
    while (true) {
        if (at == end)
            Fail(place, "a text has no end");
        if (*at == '\n' || *at == '\r')
            Fail(place, "a line break in a text");
        if (*at == '"')
            return ++at, scratch;
        if (*at != '\\') {
            // Stretches without escapes are copied in one piece.
            from = at;
            while (at != end && *at != '"' && *at != '\\' && *at != '\n' && *at != '\r')
                ++at;
            scratch.append(from, at);
            continue;
        }
        if (++at == end)
            Fail(place, "a text has no end");
        char c = *at++;
        if (c != 'u') {
            // Two strings in step: 'n' is at index 4 of letters and a line feed at index 4 of
            // special. The length 10 is needed because special begins with a zero byte, which
            // would otherwise end it.
            static constexpr std::string_view letters = "0abtnfr\"\\/", special("\0\a\b\t\n\f\r\"\\/", 10);
            auto found = letters.find(c);
            if (found == letters.npos)
                Fail(place, "an unknown escape in a text");
            scratch += special[found];
            continue;
        }
        unsigned code = Unit(place);
        if (code >= 0xd800 && code < 0xdc00 && end - at >= 6 && at[0] == '\\' && at[1] == 'u') {
            // If the second unit doesn't complete the pair, it is read again as a character of its
            // own, and the first goes on alone.
            auto back = at;
            at += 2;
            unsigned low = Unit(place);
            if (low >= 0xdc00 && low < 0xe000)
                code = 0x10000 + ((code - 0xd800) << 10) + (low - 0xdc00);
            else
                at = back;
        }
        AppendUtf8(scratch, code);
    }
}

// Checks the grammar by hand while it gathers the digits, then takes the quickest conversion that
// is still exact. The position must be on the first character, as Peek leaves it.
Number TextSource::ReadNumber(const Place* place) {
    Number number;
    auto from = at;
    bool negative = *at == '-';
    if (negative)
        ++at;
    // NaN and the infinities go beyond standard JSON. A minus is allowed before Infinity only;
    // "-NaN" fails in Word.
    if (at != end && (*at == 'I' || *at == 'N')) {
        number.isReal = true;
        if (*at == 'N' && !negative) {
            Word("NaN", place);
            number.real = std::numeric_limits<double>::quiet_NaN();
        } else {
            Word("Infinity", place);
            number.real = std::numeric_limits<double>::infinity() * (negative ? -1 : 1);
        }
        return number;
    }
    if (!Digit())
        Fail(place, "a number expected");
    // digits may wrap around for long numbers, so it is used only as far as count shows that it
    // can't have.
    std::uint64_t digits = 0;
    int count = 0, power = 0;
    // A leading 0 doesn't raise count, and the check below refuses a digit after it, as in "01".
    if (*at == '0')
        ++at;
    else
        for (; Digit(); ++at, ++count)
            digits = digits * 10 + unsigned(*at - '0');
    if (Digit())
        Fail(place, "a number starts with 0");
    bool point = at != end && *at == '.', exponent = false;
    if (point) {
        ++at;
        if (!Digit())
            Fail(place, "a digit expected after the point");
        // Zeros before the first significant digit don't count: 0.001 gives digits 1, count 1 and
        // power -3.
        for (; Digit(); ++at, --power) {
            digits = digits * 10 + unsigned(*at - '0');
            if (digits)
                ++count;
        }
    }
    if (at != end && (*at == 'e' || *at == 'E')) {
        exponent = true;
        ++at;
        if (at != end && (*at == '+' || *at == '-'))
            ++at;
        if (!Digit())
            Fail(place, "a digit expected in the exponent");
        // The exponent is only checked here; from_chars below evaluates it.
        while (Digit())
            ++at;
    }
    if (point || exponent) {
        number.isReal = true;
        // 2.5 becomes 25 / 10. Up to 15 digits fit a double exactly, and so does the power of ten,
        // hence the division rounds just once. The limit of -22 also keeps the index inside the
        // table.
        if (!exponent && count <= 15 && power >= -22) {  // both exact, so is their quotient's rounding
            number.real = double(digits) / exactPowers[-power];
            if (negative)
                number.real = -number.real;
        } else if (std::from_chars(from, at, number.real).ec == std::errc::result_out_of_range) {
            // from_chars reports too small and too large alike, and strtod tells them apart:
            // 1e-999 gives 0 and is accepted, 1e999 gives infinity and is refused.
            number.real = std::strtod(std::string(from, at).c_str(), nullptr);  // 0, or infinite
            if (std::isinf(number.real))
                Fail(place, "the number is too large");
        }
        return number;
    }
    // Up to 18 digits fit in any case. from_chars takes no minus for an unsigned type, so it
    // starts behind the sign, and a negative number may reach 2^63, the size of INT64_MIN.
    if (count >= 19) {  // may not fit: the careful way
        auto result = std::from_chars(negative ? from + 1 : from, at, digits);
        if (result.ec != std::errc() || (negative && digits > std::uint64_t(1) << 63))
            Fail(place, "the number is too large");
    }
    // Negated while still unsigned, where 2^63 is its own negative and becomes INT64_MIN without a
    // signed overflow.
    number.integer = std::int64_t(negative ? -digits : digits);
    number.isUnsigned = !negative && digits >> 63;
    return number;
}

// ... and a tree, in which a place is a node.
class TreeSource {
public:
    // Remembers the list or object, because the position moves on to its children.
    struct Loop {
        const Json* parent = nullptr;
        std::size_t next = 0;
    };
    using Mark = const Json*;
    TreeSource(const Json& root, std::string_view s) : source(s), at(&root) {}
    Mark Here() const { return at; }
    void Return(Mark mark) { at = mark; }
    // Here the kind is exact, unlike that from a text: a real number is reported as Real.
    Json::Kind Peek(const Place*) const { return at->kind; }
    void Null(const Place*) {}
    bool Bool(const Place*) { return at->boolean; }
    // Never touches the scratch buffer; the view points into the node, which has to outlive it.
    std::string_view Text(std::string&, const Place*) { return at->text; }
    Number ReadNumber(const Place*) { return {at->kind == Json::Kind::Real, at->isUnsigned, at->integer, at->real}; }
    void Enter() {}
    bool NextItem(Loop& loop, const Place*) {
        if (!loop.parent)
            loop.parent = at;
        // Goes back to the parent from whatever child was visited last. At the end the position
        // therefore stays on the list itself, as a text would stand behind its bracket.
        at = loop.parent;
        if (loop.next == at->items.size())
            return false;
        at = &at->items[loop.next++];
        return true;
    }
    bool NextMember(Loop& loop, std::string&, std::string_view& name, const Place* place) {
        if (!NextItem(loop, place))
            return false;
        // NextItem has already advanced next, so the current name is one before it.
        name = loop.parent->names[loop.next - 1];
        return true;
    }
    // Nothing to do, since the next NextItem leaves the node anyway.
    void Skip(const Place*) {}
    // Prints the node compactly, so the blanks of the text that the tree came from are not kept.
    std::string Raw(const Place*) const { return at->Print(); }
    [[noreturn]] void Fail(const Place* place, std::string_view what) const { JsonDetail::Fail(source, place, what); }

private:
    std::string_view source;
    const Json* at;
};

// One Reader serves one whole value, because ids, memory and depth are reckoned over all of it.
// Values are written straight into their target, so an error leaves the target partly filled.
template <class Source> class Reader {
public:
    using Kind = Type::Kind;
    using Loop = typename Source::Loop;
    Reader(Source& i, const JsonOptions& o) : in(i), options(o) {}

    void Value(const Type& type, void* at, const Place* place) {
        auto found = in.Peek(place);
        // Comes before the test for null, so that a JsonText keeps "null" as its text like any
        // other value.
        if (type.isJson)
            return type.fromText(at, in.Raw(place));
        // Null empties what can be empty, and a text becomes "". A record stays as it is, and
        // other kinds without a clear function, such as integers, are refused.
        if (found == Json::Kind::Null) {
            if (type.clear)
                type.clear(at);
            else if (type.kind == Kind::Text)
                static_cast<std::string*>(at)->clear();
            else if (type.kind != Kind::Record)
                in.Fail(place, "null where a value is needed");
            return in.Null(place);
        }
        switch (type.kind) {
        case Kind::Bool:
            Expect(found == Json::Kind::Bool, place, "true or false expected");
            *static_cast<bool*>(at) = in.Bool(place);
            return;
        case Kind::Integer: return Integer(type, at, found, place);
        case Kind::Real: {
            Expect(IsNumber(found), place, "a number expected");
            double value = in.ReadNumber(place).AsReal();
            // Checked after narrowing: 1e39 is finite as a double but infinite as a float.
            if (options.strict)  // from an author: one NaN spoils all that it is reckoned with
                Expect(std::isfinite(type.size == sizeof(float) ? double(float(value)) : value), place,
                    "a finite number expected");
            if (type.size == sizeof(float))
                *static_cast<float*>(at) = float(value);
            else if (type.size == sizeof(double))
                *static_cast<double*>(at) = value;
            else
                *static_cast<long double*>(at) = value;
            return;
        }
        case Kind::Text: {
            Expect(found == Json::Kind::Text, place, "a text expected");
            auto& target = *static_cast<std::string*>(at);
            std::string scratch;
            auto text = in.Text(scratch, place);
            // A text with escapes was built in scratch and can be moved; one without lies in the
            // source and must be copied.
            if (text.data() == scratch.data() && !text.empty())
                target = std::move(scratch);
            else
                target = text;
            return;
        }
        case Kind::Enum: return Enumeration(type, at, found, place);
        case Kind::Custom: {
            Expect(found == Json::Kind::Text, place, "a text expected");
            std::string scratch;
            auto text = in.Text(scratch, place);
            // The conversion knows nothing of the place, so its error is raised again with path
            // and source added.
            try {
                type.fromText(at, text);
            } catch (const std::runtime_error& error) {
                in.Fail(place, error.what());
            }
            return;
        }
        default: break;
        }
        // Simple values have returned above, so only what can contain other values counts as a
        // level. A list of records takes two levels for each round.
        if (++nesting > maxNesting)
            in.Fail(place, "nested too deeply");
        switch (type.kind) {
        case Kind::List:
        case Kind::Tuple: List(type, at, found, place); break;
        case Kind::Map: Map(type, at, found, place); break;
        // Null was dealt with above, so there is a value: add makes room for it and it is read in
        // place.
        case Kind::Optional: Value(type.element(), type.add(at, 0, nullptr, nullptr), place); break;
        case Kind::Pointer: Pointer(type, at, found, place); break;
        default: Expect(found == Json::Kind::Object, place, "an object expected"); Record(type, at, place, nullptr);
        }
        --nesting;
    }

private:
    // What a "$ref" needs later: the owner to share, the object, and the type that it was made as.
    struct Shared {
        std::shared_ptr<void> owner;
        void* object;  // as its own type
        const Type* type;
    };
    static bool IsNumber(Json::Kind kind) { return kind == Json::Kind::Integer || kind == Json::Kind::Real; }
    void Expect(bool holds, const Place* place, std::string_view what) {
        if (!holds)
            in.Fail(place, what);
    }

    // Of "[{},{},…]" each three bytes become a whole record: what a text may make of itself has an end.
    void Take(std::size_t bytes, const Place* place) {
        // Counts up over the whole read and is never lowered. With elements of 1000 bytes, 67108
        // stay within the limit of 64 MB and the next one fails.
        taken += bytes;
        Expect(taken <= maxMemory, place, "too many elements");
    }

    void Integer(const Type& type, void* at, Json::Kind found, const Place* place) {
        Expect(IsNumber(found), place, "a number expected");
        auto number = in.ReadNumber(place);
        if (number.isReal) {
            // The fraction is cut off, so "3.0" can be read into an integer. NaN fails the
            // comparisons below, and both bounds are exact as doubles.
            double whole = std::trunc(number.real);
            Expect(whole >= -0x1p63 && whole < 0x1p64, place, "the number doesn't fit");
            number.isUnsigned = whole >= 0x1p63;
            number.integer = number.isUnsigned ? std::int64_t(std::uint64_t(whole)) : std::int64_t(whole);
        }
        int bits = int(type.size) * 8;
        auto value = number.integer;
        // For a signed type, what remains after the shift must be pure sign. With 8 bits, 127 >> 7
        // is 0 and -128 >> 7 is -1, but 128 gives 1 and -129 gives -2. Unsigned 64 bits are
        // treated apart, because a shift by 64 is undefined.
        bool fits = type.isSigned ? !number.isUnsigned && value >> (bits - 1) == (value < 0 ? -1 : 0)
            : bits == 64          ? number.isUnsigned || value >= 0
                                  : !number.isUnsigned && value >> bits == 0;
        Expect(fits, place, "the number doesn't fit");
        type.WriteInteger(at, value);
    }

    void Enumeration(const Type& type, void* at, Json::Kind found, const Place* place) {
        Expect(found == Json::Kind::Text, place, "a name expected");
        std::string scratch;
        auto text = in.Text(scratch, place);
        std::int64_t value = 0;
        // Flags are joined bit by bit: for the names Woolly = 1 and Shy = 4 the value is 5. A
        // plain enumeration calls this once, starting from 0.
        auto add = [&](std::string_view name) {
            auto known = type.ValueOfName(name);
            if (!known)
                in.Fail(place, "\"" + std::string(name) + "\" is no value of " + type.id->FullName());
            value |= *known;
        };
        if (type.flags)
            for (auto name : SplitNames(text))
                add(name);
        else
            add(text);
        type.WriteInteger(at, value);
    }

    void List(const Type& type, void* at, Json::Kind found, const Place* place) {
        Expect(found == Json::Kind::List, place, "a list expected");
        auto& element = type.element();
        // Old elements go first, so the list ends up with what the text has and nothing more.
        type.clear(at);
        in.Enter();
        std::size_t index = 0;
        for (Loop loop; in.NextItem(loop, place); ++index) {
            Place here{place, {}, index};
            // Null means that there is no room at this index, as at the third element for a pair.
            // The element is read before the next one is added, so a list that moves its storage
            // does no harm.
            void* value = type.add(at, index, nullptr, nullptr);
            Expect(value, &here, "too many elements");
            Take(element.size, &here);
            Value(element, value, &here);
        }
        // Asks for one more place after the last element: if a tuple still has one, the text was
        // too short.
        if (type.kind == Kind::Tuple && type.add(at, index, nullptr, nullptr))
            in.Fail(place, "too few elements");
    }

    // A key is read while the map makes the entry for it.
    struct KeyRead {
        Reader& reader;
        const Type& type;
        const Place* place;
        std::string_view* name = nullptr;
    };
    static void ReadKey(void* context, void* key) {
        auto& k = *static_cast<KeyRead*>(context);
        if (!k.name)
            return k.reader.Value(k.type, key, k.place);
        // The name is wrapped in a text node and read by a Reader of its own, so enumerations and
        // custom types are converted and refused as they are elsewhere.
        Json name = Json::Text(std::string(*k.name));
        TreeSource text(name, k.reader.options.source);
        Reader<TreeSource>(text, k.reader.options).Value(k.type, key, k.place);
    }

    void Map(const Type& type, void* at, Json::Kind found, const Place* place) {
        auto &key = type.key(), &element = type.element();
        // These are the keys that are written as a text, and so can serve as names of members.
        bool asObject = key.kind == Kind::Text || key.kind == Kind::Enum || key.kind == Kind::Custom;
        type.clear(at);
        std::string scratch;
        std::string_view name;
        if (found == Json::Kind::Object) {
            in.Enter();
            for (Loop loop; in.NextMember(loop, scratch, name, place);) {
                // Refused inside the loop, so an empty {} is accepted for a map with any type of
                // key.
                if (!asObject)
                    in.Fail(place, "a list of {\"Key\", \"Value\"} expected");
                std::string kept(name);
                std::string_view view = kept;
                Place here{place, view};
                KeyRead read{*this, key, &here, &view};
                // An allowance for the map's own node is added to the entry's size.
                Take(key.size + element.size + mapNode, &here);
                Value(element, type.add(at, 0, &read, &ReadKey), &here);
            }
            return;
        }
        Expect(found == Json::Kind::List && !asObject, place,
            asObject ? "an object expected" : "a list of {\"Key\", \"Value\"} expected");
        in.Enter();
        std::size_t index = 0;
        for (Loop loop; in.NextItem(loop, place); ++index) {
            Place here{place, {}, index};
            Take(key.size + element.size + mapNode, &here);
            Expect(in.Peek(&here) == Json::Kind::Object, &here, "an object with \"Key\" and \"Value\" expected");
            in.Enter();
            void* value = nullptr;
            // The entry can't be made without its key. For {"Value":"c","Key":3} the position of
            // "c" is marked, the value skipped, and read after the loop.
            std::optional<typename Source::Mark> early;  // of a value that stands before its key
            Loop members;
            while (in.NextMember(members, scratch, name, &here)) {
                // Once the entry exists, a second "Key" is skipped.
                if (name == "Key" && !value) {
                    KeyRead read{*this, key, &here};
                    value = type.add(at, 0, &read, &ReadKey);
                } else if (name == "Value" && value) {
                    Value(element, value, &here);
                } else {
                    if (name == "Value")
                        early = in.Here();
                    in.Skip(&here);
                }
            }
            Expect(value, &here, "\"Key\" is missing");
            if (early) {
                // Jumps back to the marked value, then on to behind the entry, where the list
                // continues.
                auto after = in.Here();
                in.Return(*early);
                Value(element, value, &here);
                in.Return(after);
            }
        }
    }

    void Record(const Type& type, void* at, const Place* place, const Shared* self) {
        in.Enter();
        std::string scratch;
        std::string_view name;
        std::size_t next = 0, count = type.members.size();  // members mostly come in order
        for (Loop loop; in.NextMember(loop, scratch, name, place);) {
            // Begins at the member after the last one found, so a text in the usual order needs
            // one comparison each. After a full round nothing matches, and next is back where it
            // was. With type, name and hearts, a text that starts with name tries two, then
            // expects hearts.
            std::size_t tried = 0;
            while (tried < count && type.members[next].name != name) {
                ++tried;
                next = next + 1 == count ? 0 : next + 1;
            }
            if (tried < count) {
                auto& member = type.members[next];
                Place here{place, member.name};
                // A member that occurs twice is read twice, and the later value stays.
                Value(member.type(), static_cast<char*>(at) + member.offset, &here);
                next = next + 1 == count ? 0 : next + 1;
            } else if (name == "$id" && self) {
                // Registered as soon as it is met, before the members behind it are read, so that
                // these can refer back to the object and close a ring. If an id is used again, the
                // later object replaces the earlier.
                Expect(in.Peek(place) == Json::Kind::Text, place, "\"$id\" is no text");
                shared.insert_or_assign(std::string(in.Text(scratch, place)), *self);
            } else {
                // Names with a $ are control data and are skipped even when strict.
                if (options.strict && !name.starts_with('$'))
                    in.Fail(place, "there is no member \"" + std::string(name) + "\"");
                in.Skip(place);
            }
        }
    }

    // Finds out which type to make, makes it, hands it to the holder and only then fills it. Since
    // "$type" may stand behind ordinary members, the object is scanned ahead and then read from
    // its start.
    void Pointer(const Type& type, void* holder, Json::Kind found, const Place* place) {
        auto& declared = type.element();
        auto start = in.Here();
        std::string typeName, reference;
        std::optional<typename Source::Mark> content;
        if (found == Json::Kind::Object) {  // look ahead for what isn't a member
            // If nothing but the declared type can stand here, the scan may stop at the first
            // ordinary member. Otherwise it goes on until "$type" is found, so a text that puts it
            // first is scanned only briefly.
            bool derived = options.records && options.records->HasDerived(declared.id);
            std::string scratch;
            std::string_view name;
            in.Enter();
            Loop loop;
            while (in.NextMember(loop, scratch, name, place)) {
                if (name == "$content") {
                    content = in.Here();
                    in.Skip(place);
                } else if (name == "$type" || name == "$ref") {
                    auto& target = name == "$type" ? typeName : reference;
                    Expect(in.Peek(place) == Json::Kind::Text, place, "\"$type\" or \"$ref\" is no text");
                    target = in.Text(scratch, place);
                } else if (!name.starts_with('$') && reference.empty() && (!derived || !typeName.empty()))
                    break;
                else
                    in.Skip(place);
            }
            // With a reference the scan ran to the closing bracket, and the source already stands
            // behind the object.
            if (reference.empty())
                in.Return(start);
        }
        if (!reference.empty())
            return Refer(type, holder, reference, place);

        const Records::Entry* entry = nullptr;
        // The declared type may name itself without being registered. Others must be registered
        // for this very base.
        if (!typeName.empty() && typeName != declared.id->FullName()) {
            if (options.records)
                entry = options.records->Find(declared.id, typeName);
            if (!entry)
                in.Fail(place, "\"" + typeName + "\" is no registered record for " + declared.id->FullName());
        }
        // Some types can't be made by themselves and need a "$type" that names a record.
        if (!entry && !declared.make)
            in.Fail(place, "\"$type\" is missing: " + declared.id->FullName() + " can't be made");
        // Counted before the object is made, so the limit stops the allocation itself.
        Take((entry ? entry->type() : declared).size, place);
        void* object = entry ? entry->make() : declared.make();
        // The holder owns the object before its members are read, so an error on the way doesn't
        // leak it. It takes the pointer to the base; the one to the record, from which the
        // members' offsets count, is derived afterwards.
        type.assign(holder, object);  // owned from here on
        if (entry)
            object = entry->derived(object);
        auto& actual = entry ? entry->type() : declared;
        // The value sits inside a wrapper. It is read at its mark, then the source returns to the
        // start and skips the wrapper as a whole.
        if (content) {
            in.Return(*content);
            Value(actual, object, place);
            in.Return(start);
            in.Skip(place);
        } else if (actual.kind == Kind::Record) {
            Expect(found == Json::Kind::Object, place, "an object expected");
            // Only a holder that can share provides an owner. For the others self is null, and an
            // "$id" is passed over as unknown.
            Shared self{type.owner ? type.owner(holder) : nullptr, object, &actual};
            Record(actual, object, place, type.owner ? &self : nullptr);
        } else {
            Value(actual, object, place);
        }
    }

    void Refer(const Type& type, void* holder, const std::string& reference, const Place* place) {
        auto known = shared.find(reference);
        if (known == shared.end())
            in.Fail(place, "\"$ref\" names no object that was read before: " + reference);
        if (!type.share)
            in.Fail(place, "\"$ref\" in a place that shares nothing");
        auto& [owner, object, actual] = known->second;
        auto& declared = type.element();
        void* target = object;
        // The same type can be shared as it is. Otherwise the object's own type must be registered
        // for the declared one, and its pointer is converted to that base, whose address may
        // differ.
        if (actual->id != declared.id) {
            auto entry = options.records ? options.records->Find(declared.id, *actual->info) : nullptr;
            if (!entry)
                in.Fail(
                    place, "\"$ref\" names a " + actual->id->FullName() + ", which is no " + declared.id->FullName());
            target = entry->base(object);
        }
        type.share(holder, owner, target);
    }

    template <class> friend class Reader;
    Source& in;
    const JsonOptions& options;
    int nesting = 0;
    // 64 MB for all that one text makes, and 48 bytes reckoned for each node of a map.
    static constexpr std::size_t maxMemory = 64u << 20, mapNode = 48;
    std::size_t taken = 0;
    std::unordered_map<std::string, Shared> shared;
};

// left is shared by the whole recursion and tested before it is lowered: with 4 allowed, the fifth
// value fails.
void ParseTree(TextSource& in, Json& into, int nesting, std::size_t& left) {
    if (!left--)
        in.Fail(nullptr, "too many values");
    if (nesting > 2 * maxNesting)
        in.Fail(nullptr, "nested too deeply");
    std::string scratch;
    into.kind = in.Peek(nullptr);
    TextSource::Loop loop;
    switch (into.kind) {
    case Json::Kind::Null: in.Null(nullptr); break;
    case Json::Kind::Bool: into.boolean = in.Bool(nullptr); break;
    case Json::Kind::Text: into.text = in.Text(scratch, nullptr); break;
    case Json::Kind::List:
        in.Enter();
        // The reference to the new item stays valid during the call, because only vectors further
        // down grow meanwhile.
        while (in.NextItem(loop, nullptr))
            ParseTree(in, into.items.emplace_back(), nesting + 1, left);
        break;
    case Json::Kind::Object: {
        std::string_view name;
        in.Enter();
        while (in.NextMember(loop, scratch, name, nullptr)) {
            // The name is copied before the value is read; both vectors grow by one, so index and
            // name keep together.
            into.names.emplace_back(name);
            ParseTree(in, into.items.emplace_back(), nesting + 1, left);
        }
        break;
    }
    default: {
        auto number = in.ReadNumber(nullptr);
        // Peek had called it an Integer by its first digit; now the number itself decides.
        into.kind = number.isReal ? Json::Kind::Real : Json::Kind::Integer;
        into.integer = number.integer;
        into.isUnsigned = number.isUnsigned;
        into.real = number.real;
    }
    }
}
}

void ReadJson(const Type& type, void* value, std::string_view text, const JsonOptions& options) {
    TextSource in(text, options.source);
    Reader<TextSource>(in, options).Value(type, value, nullptr);
    // Without this, "{} x" would pass, as Value stops behind the first value.
    in.Finish();
}

void Json::ReadInto(const Type& type, void* value, const JsonOptions& options) const {
    // Nothing is left over in a tree, so there is no Finish. The source holds a pointer to this
    // node, which must not change meanwhile.
    TreeSource in(*this, options.source);
    Reader<TreeSource>(in, options).Value(type, value, nullptr);
}

bool IsJson(std::string_view text) {
    try {
        TextSource in(text, {});
        // Skipping checks the syntax without building values, so the size of the text doesn't
        // matter, though its depth is limited.
        in.Skip(nullptr);
        in.Finish();
        return true;
    } catch (const JsonError&) {
        return false;
    }
}

Json Json::Parse(std::string_view text, std::string_view source, std::size_t maxValues) {
    TextSource in(text, source);
    Json json;
    // maxValues is this function's own copy and is counted down as the budget.
    ParseTree(in, json, 0, maxValues);
    in.Finish();
    return json;
}

}
