#include "match3/model/ResourceChips.h"

namespace Bramblewick::Wishes {
using Match3::ChipType;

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
    return std::nullopt;
}

bool IsExtraResource(Resource resource) {
    int number = int(resource);
    return resource == Resource::Bone || (number >= int(Resource::Comb) && number <= int(Resource::Sponge));
}
bool IsSimpleResource(Resource resource) {
    int number = int(resource);
    return resource == Resource::Secateurs || (number >= int(Resource::Apple) && number <= int(Resource::Pea));
}

}
