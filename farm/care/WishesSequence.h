#pragma once
#include "farm/world/Vocabulary.h"
#include "farm/world/WishPrices.h"
#include "framework/core/BaseSettingsAsset.h"
#include "kinds/Resource.h"

namespace Bramblewick::Wishes::Sequence {

struct SerializedWishReward {
    std::int32_t jewels = 0;
    REFLECT(jewels)
};

// One wish of one kind and colour.
struct ResourceWishPrototype {
    Farm::Info::AnimalType animal{};
    Wishes::Resource resource{};
    std::int32_t count = 0;  // stars that it costs
    std::int32_t level = 0;  // for the reader: the order of the rows decides
    SerializedWishReward reward;
    REFLECT(animal, resource, count, level, reward)
    bool operator==(const ResourceWishPrototype& other) const {  // whatever it pays back
        return level == other.level && animal == other.animal && resource == other.resource && count == other.count;
    }
};

// Everything that animals ever want, in the order in which each kind wants it; at most two wishes a kind.
class WishesSequence : public BaseSettingsAsset, public Farm::WishPrices {
public:
    using Prototypes = std::vector<const ResourceWishPrototype*>;

    std::vector<ResourceWishPrototype> resourceWishes;
    REFLECT(resourceWishes)

    Prototypes GetAnimalWishes(Farm::Info::AnimalType type) const;
    Prototypes GetAnimalWishes(Farm::Info::AnimalArchetype archetype) const;
    std::vector<int> PricesOf(Farm::Info::AnimalType type) const override;
    void OnInjected() override { Validate(); }
    bool Validate() const;  // false, with a line in the log: a kind has more wishes than it can grow
};

}

namespace Bramblewick {
using Wishes::Sequence::WishesSequence;
}
