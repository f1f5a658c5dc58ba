#pragma once
#include "economy/store/BankSettings.h"

// Which lots the small bank shows, out of those that can be bought.
namespace Bramblewick::Bank {

using LotList = std::vector<const BankSettings::Item*>;

// The cheapest ones that cover the missing diamonds; when there are too few of those, the largest ones.
LotList LotsByPrice(LotList available, int missing, std::size_t count);

// The first ones, group after group, each from the smallest up.
LotList LotsWithoutPrice(const std::vector<LotList>& availableGroups, std::size_t count);

}
