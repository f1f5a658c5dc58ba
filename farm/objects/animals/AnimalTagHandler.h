#pragma once
#include <map>
#include <vector>

namespace Bramblewick::Farm {

namespace MapObjects::Animals {
class AnimalView;
}

// Gives each animal a tag of the map for walkers, as a bit mask: ground with that tag is for it alone. Tag 0 is for
// all.
class AnimalTagHandler {
public:
    void Init(int tagNumber);                                       // 10: tags 1 to 9
    int GetFreeAnimalTag(MapObjects::Animals::AnimalView& animal);  // 0: none is left
    void FreeAnimalTag(MapObjects::Animals::AnimalView& animal);

private:
    std::vector<int> freeAnimalTags;
    std::map<MapObjects::Animals::AnimalView*, int> takenAnimalTags;
};

}
