/*
 * Appends one character as one to four UTF-8 bytes.
 */
#include "engine/base/Utf8.h"

namespace Engine {

void AppendUtf8(std::string& text, unsigned c) {
    if (c >= 0xd800 && c < 0xe000)
        c = 0xfffd;
    if (c < 0x80)
        return text.push_back(char(c));
    if (c < 0x800)
        text += char(0xc0 | c >> 6);
    else {
        if (c < 0x10000)
            text += char(0xe0 | c >> 12);
        else
            text.append({char(0xf0 | c >> 18), char(0x80 | (c >> 12 & 0x3f))});
        text += char(0x80 | (c >> 6 & 0x3f));
    }
    // Closes each longer form with the lowest six bits: U+20AC becomes E2 82 AC.
    text += char(0x80 | (c & 0x3f));
}

}
