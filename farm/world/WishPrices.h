#pragma once
#include "kinds/AnimalType.h"
#include <vector>

namespace Bramblewick::Farm {

// What it takes to raise an animal, in stars for each level. Offered by who knows the wishes.
struct WishPrices {
    virtual std::vector<int> PricesOf(Info::AnimalType type) const = 0;

protected:
    ~WishPrices() = default;
};

}
