#include "economy/store/BankLotChoice.h"

namespace Bramblewick::Bank {

static LotList FromSmallest(LotList lots) {
    std::ranges::stable_sort(lots, {}, &BankSettings::Item::realCoins);
    return lots;
}

LotList LotsByPrice(LotList available, int missing, std::size_t count) {
    available = FromSmallest(std::move(available));
    LotList covering;
    std::ranges::copy_if(available, std::back_inserter(covering),
        [missing](const BankSettings::Item* lot) { return lot->defaultCoins >= missing; });
    if (covering.size() >= count) {
        covering.resize(count);
        return covering;
    }
    if (available.size() > count)
        available.erase(available.begin(), available.end() - long(count));
    return available;
}

LotList LotsWithoutPrice(const std::vector<LotList>& availableGroups, std::size_t count) {
    LotList chosen;
    for (auto& group : availableGroups)
        for (auto* lot : FromSmallest(group))
            if (chosen.size() < count)
                chosen.push_back(lot);
    return chosen;
}

}
