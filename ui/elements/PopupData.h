#pragma once
#include "engine/base/Math.h"
#include <optional>
#include <string>

namespace Bramblewick {

// A line of text that rises from a place on the screen and fades.
struct PopupData {
    std::string text;             // in the player's language
    Engine::Vec2 position{0, 0};  // in screen pixels
    std::optional<Engine::Color> textColor = {};
    std::optional<Engine::Color> outlineColor = {};
    std::optional<float> time = {};   // seconds of the rise: 2
    std::optional<float> delay = {};  // seconds before it begins to fade: 0.5
    std::optional<int> fontSize = {};
};

}
