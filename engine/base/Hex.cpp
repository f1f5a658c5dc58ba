/*
 * Writes bytes as hexadecimal, high half first (0x3c gives "3c"), and draws 16 bytes from the
 * system for an id, throwing when it has none.
 */
#include "engine/base/Hex.h"
#include <stdexcept>
#include <unistd.h>

namespace Engine {

std::string Hex(std::span<const unsigned char> bytes) {
    std::string text;
    for (auto byte : bytes)
        text += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
    return text;
}

std::string SecretId() {
    unsigned char bytes[16];
    if (::getentropy(bytes, sizeof bytes) != 0)
        throw std::runtime_error("there are no random numbers");
    return Hex(bytes);
}

}
