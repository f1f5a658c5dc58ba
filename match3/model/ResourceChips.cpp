/*
 * Looks up goods and chips in both directions from one shared table, so the two answers cannot
 * disagree.
 */
#include "match3/model/ResourceChips.h"

namespace Bramblewick::Wishes {
using Match3::ChipType;

// Keep each resource and each chip in one row: the searches stop at the first match, so a repeat
// would break the round trip.
static constexpr std::pair<Resource, ChipType> pairs[] = {{Resource::Apple, ChipType::Red},
    {Resource::Chamomile, ChipType::Pink}, {Resource::Carrot, ChipType::Orange}, {Resource::Pea, ChipType::Green},
    {Resource::Blueberry, ChipType::Purple}, {Resource::Drop, ChipType::Blue},
    {Resource::Secateurs, ChipType::Secateurs}, {Resource::Horseshoe, ChipType::HorseShoe}};

std::optional<ChipType> ChipOf(Resource resource) {
    for (auto& [good, chip] : pairs)
        if (good == resource)
            return chip;
    return std::nullopt;
}
std::optional<Resource> ResourceOf(ChipType chip) {
    for (auto& [good, its] : pairs)
        if (its == chip)
            return good;
    // A chip without a row brings nothing, so test the result before use.
    return std::nullopt;
}

}
