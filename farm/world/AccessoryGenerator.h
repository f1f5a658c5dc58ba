#pragma once
#include "farm/world/Vocabulary.h"
#include <string>

namespace Bramblewick::Farm {

// Which things a kind of animal finds in its five slots: drawn by lot once, and kept.
class AccessoryGenerator {
public:
    virtual void SetAccessoryListForAnimal(Info::AnimalArchetype kind, const std::vector<std::string>& accessories) = 0;
    virtual std::vector<std::string> GetAccessoriesByType(
        Info::AnimalArchetype kind, const std::vector<AccessoryKeys>& slots) const = 0;

protected:
    ~AccessoryGenerator() = default;
};

}
