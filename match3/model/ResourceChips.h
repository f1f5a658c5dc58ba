#pragma once
#include "kinds/Resource.h"
#include "match3/model/Chip.h"
#include <optional>

// Which chips of a level bring which goods of the farm.
namespace Bramblewick::Wishes {

std::optional<Match3::ChipType> ChipOf(Resource resource);
std::optional<Resource> ResourceOf(Match3::ChipType chip);

}
