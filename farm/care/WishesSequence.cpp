#include "farm/care/WishesSequence.h"
#include "framework/core/Log.h"

namespace Bramblewick::Wishes::Sequence {

WishesSequence::Prototypes WishesSequence::GetAnimalWishes(Farm::Info::AnimalType type) const {
    Prototypes found;
    for (auto& wish : resourceWishes)
        if (wish.animal == type)
            found.push_back(&wish);
    return found;
}

WishesSequence::Prototypes WishesSequence::GetAnimalWishes(Farm::Info::AnimalArchetype archetype) const {
    Prototypes found;
    for (auto& wish : resourceWishes)
        if (Farm::Info::GetArchetype(wish.animal) == archetype)
            found.push_back(&wish);
    return found;
}

bool WishesSequence::Validate() const {
    for (auto& wish : resourceWishes)
        if (GetAnimalWishes(wish.animal).size() > 2) {
            Log::Error("Duplicating animal: " + Engine::ToText(wish.animal));
            return false;
        }
    return true;
}

std::vector<int> WishesSequence::PricesOf(Farm::Info::AnimalType type) const {
    std::vector<int> prices;
    for (auto* wish : GetAnimalWishes(type))
        prices.push_back(wish->count);
    return prices;
}

}
