#include "framework/link/Answers.h"

namespace Lodestar {

static void ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
    if (text.find(from) == text.npos)
        return;
    std::string out;
    std::size_t at = 0;
    for (std::size_t found; (found = text.find(from, at)) != text.npos; at = found + from.size())
        out.append(text, at, found - at).append(to);
    text = out.append(text, at);
}

std::string SaveToWire(std::string text) {
    ReplaceAll(text, "%2B", "\\u00252B");  // the player's own, told by JSON
    ReplaceAll(text, "+", "%2B");
    return text;
}

std::string SaveFromWire(std::string_view wire) {
    std::string text(wire);
    ReplaceAll(text, "%2B", "+");
    return text;
}

}
