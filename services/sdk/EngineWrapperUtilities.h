#pragma once
#include "engine/base/Json.h"
#include "services/sdk/NativeArea.h"
#include <map>

// The texts in which lists and maps travel to the publisher's library and back.
namespace PublisherSdk::EngineWrapperUtilities {

using Texts = std::map<std::string, std::string>;

// Nothing for nothing; "{}" and "[]" when empty.
OptionalText ConvertDictionaryOfStringsToJsonString(const std::optional<Texts>& texts);
OptionalText ConvertArrayOfStringsToJsonString(const std::optional<std::vector<std::string>>& texts);

// Members that are numbers or true come as texts, those that are objects or lists as empty ones. Nothing for
// an empty text; throws JsonError for what is no object.
std::optional<Texts> ConvertJsonToDictionary(const OptionalText& json);
std::optional<Json> ConvertJsonToNestedDictionary(const OptionalText& json);

// Throws std::invalid_argument when their numbers differ or a key comes twice.
Texts GetDictionaryFromKeyValueArrays(const std::vector<std::string>& keys, const std::vector<std::string>& values);

std::string DecryptBase64Json(std::string_view text);  // throws std::invalid_argument for what isn't Base64

}
