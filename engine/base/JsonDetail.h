#pragma once
#include "engine/base/Json.h"

// What the reader, the writer and the tree share.
namespace Engine::JsonDetail {

constexpr int maxNesting = 256;  // of values in values: deeper ones are damage or an attack

// Where in a value the work stands, kept on the stack and only put into words by an error.
struct Place {
    const Place* up = nullptr;
    std::string_view name;  // of a member or a key; null data: an element
    std::size_t index = 0;
    std::string Path() const;  // "animals[2].name"
};

[[noreturn]] void Fail(std::string_view source, const Place* place, std::string_view what, int line = 0);

void AppendText(std::string& out, std::string_view text);  // quoted and escaped, pure ASCII
void AppendInteger(std::string& out, std::int64_t value);
void AppendUnsigned(std::string& out, std::uint64_t value);
void AppendReal(std::string& out, double value);  // 15 digits at most
void AppendReal(std::string& out, float value);   // 7

}
