#include "services/sdk/EngineWrapperUtilities.h"

namespace PublisherSdk::EngineWrapperUtilities {

OptionalText ConvertDictionaryOfStringsToJsonString(const std::optional<Texts>& texts) {
    return texts ? OptionalText(ToJson(*texts)) : std::nullopt;
}

OptionalText ConvertArrayOfStringsToJsonString(const std::optional<std::vector<std::string>>& texts) {
    return texts ? OptionalText(ToJson(*texts)) : std::nullopt;
}

std::optional<Json> ConvertJsonToNestedDictionary(const OptionalText& json) {
    if (!json || json->empty())
        return std::nullopt;
    auto object = Json::Parse(*json);
    if (object.kind != Json::Kind::Object)
        throw JsonError("An object expected instead of " + *json);
    return object;
}

static std::string TextOf(const Json& value) {
    switch (value.kind) {
    case Json::Kind::Text: return value.text;
    case Json::Kind::Bool:
    case Json::Kind::Integer:
    case Json::Kind::Real: return value.Print();
    default: return {};
    }
}

std::optional<Texts> ConvertJsonToDictionary(const OptionalText& json) {
    auto object = ConvertJsonToNestedDictionary(json);
    if (!object)
        return std::nullopt;
    Texts texts;
    for (std::size_t i = 0; i < object->names.size(); ++i)
        texts[object->names[i]] = TextOf(object->items[i]);
    return texts;
}

Texts GetDictionaryFromKeyValueArrays(const std::vector<std::string>& keys, const std::vector<std::string>& values) {
    if (values.size() != keys.size())
        throw std::invalid_argument(
            "Mismatched array length. Can't combine arrays of different lengths into a dictionary.");
    Texts texts;
    for (std::size_t i = 0; i < keys.size(); ++i)
        if (!texts.emplace(keys[i], values[i]).second)
            throw std::invalid_argument("The key " + keys[i] + " comes twice");
    return texts;
}

static int Base64Digit(char c) {
    if (c >= 'A' && c <= 'Z')
        return c - 'A';
    if (c >= 'a' && c <= 'z')
        return c - 'a' + 26;
    if (c >= '0' && c <= '9')
        return c - '0' + 52;
    if (c == '+')
        return 62;
    if (c == '/')
        return 63;
    throw std::invalid_argument("The text isn't Base64");
}

std::string DecryptBase64Json(std::string_view text) {
    if (text.size() % 4)
        throw std::invalid_argument("The text isn't Base64");
    for (int padding = 0; padding < 2 && text.ends_with('='); ++padding)
        text.remove_suffix(1);
    std::string bytes;
    std::uint32_t bits = 0;
    int count = 0;
    for (char c : text) {
        bits = bits << 6 | std::uint32_t(Base64Digit(c));
        count += 6;
        if (count < 8)
            continue;
        count -= 8;
        bytes += char(bits >> count & 0xFF);
    }
    return bytes;
}

}
