#pragma once
#include "engine/base/Random.h"
#include <string>

namespace Lodestar {

// A text as a failing disk, a cut connection or an enemy would leave it: a few changes, some of them to what is worst
// for readers.
inline std::string Damaged(std::string text, Engine::Random& random) {
    static const char* const pieces[] = {"\"", "\\", "{", "}", "[", "]", ",", ":", "\n", "\r", "null", "-1",
        "99999999999999999999", "1e999", "\\u", "\\ud800", "\"$type\":\"x\",", "\"$ref\":\"1\"", "%", "&", "\xff"};
    for (int changes = random.Range(1, 5); changes > 0; --changes) {
        auto at = std::size_t(random.Range(0, int(text.size()) + 1)), size = std::size_t(random.Range(0, 12));
        switch (random.Range(0, 5)) {
        case 0: text.resize(at); break;
        case 1: text.erase(at, size); break;
        case 2: text.insert(at, pieces[random.Range(0, int(std::size(pieces)))]); break;
        case 3:
            if (at < text.size())
                text[at] = char(random.Next());
            break;
        case 4: text.insert(at, text.substr(std::size_t(random.Range(0, int(text.size()) + 1)), size * 4)); break;
        }
    }
    return text;
}

}
