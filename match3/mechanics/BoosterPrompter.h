#pragma once
#include "match3/mechanics/Level.h"

namespace Bramblewick::Match3 {

// The owned booster that would finish the level now; several that would: one of them by chance; none: nothing.
std::optional<BoosterType> SearchBoosterPrompt(
    Level& level, const std::vector<BoosterPromptRule>& rules, const std::function<bool(BoosterType)>& isOwned);

}
