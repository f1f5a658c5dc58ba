#include "farm/objects/animals/AnimalTagHandler.h"
#include <algorithm>

namespace Bramblewick::Farm {

void AnimalTagHandler::Init(int tagNumber) {
    for (int tag = 1; tag < std::clamp(tagNumber, 0, 32); ++tag)
        freeAnimalTags.push_back(int(1u << tag));
}

int AnimalTagHandler::GetFreeAnimalTag(MapObjects::Animals::AnimalView& animal) {
    if (freeAnimalTags.empty())
        return 0;
    const int tag = freeAnimalTags.front();
    freeAnimalTags.erase(freeAnimalTags.begin());
    return takenAnimalTags[&animal] = tag;
}

void AnimalTagHandler::FreeAnimalTag(MapObjects::Animals::AnimalView& animal) {
    if (auto taken = takenAnimalTags.extract(&animal))
        freeAnimalTags.push_back(taken.mapped());
}

}
