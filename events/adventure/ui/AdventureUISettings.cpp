/*
 * Finds a skin's entry by comparing its id as text with the given name.
 */
#include "events/adventure/ui/AdventureUISettings.h"

namespace Bramblewick::Events {

const AdventureUISettings::UISetting* AdventureUISettings::GetSkinSettings(std::string_view skinName) const {
    auto found = std::ranges::find(settings, skinName, [](auto& entry) { return Engine::ToText(entry.skin); });
    // The pointer leads into the settings vector and dies if that reallocates.
    return found == settings.end() ? nullptr : &*found;
}

}
